for d in q q2 q3; do echo "== $d"; cd /tmp/$d; dotnet tools/Bench/bin/Release/net10.0/Bench.dll /tmp/q/out/Tarnvik-linux-x64/Tarnvik openings; done
