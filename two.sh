for p in paced unpaced; do echo $p; [ $p = paced ] || export NOPACE=1; dotnet tools/Bench/bin/Release/net10.0/Bench.dll /tmp/q/out/Tarnvik-linux-x64/Tarnvik openings; done
