cd /tmp/q; go() { echo "== $*"; env "$@" dotnet tools/Bench/bin/Release/net10.0/Bench.dll /tmp/q/out/Tarnvik-linux-x64/Tarnvik openings | grep -v "MB of\|The work"; }
go A=1; go NOCUT=1
