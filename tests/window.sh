#!/usr/bin/env bash
# Opens the real window under a virtual screen, plays a script in it, and compares its picture with the one
# that the same script draws without a window. Then one that can't begin. Expects everything to be built.
#   tests/window.sh PROGRAM
set -euo pipefail
cd "$(dirname "$0")/.."

game=$(realpath "$1")
tests=tests/Engine.Tests/bin/Debug/net10.0/Engine.Tests.dll
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

for way in window memory; do
    sed "s|PICTURE|$folder/$way.png|" tests/window.txt > "$folder/$way.txt"
done

timeout 120 xvfb-run -a -s "-screen 0 1280x1400x24" "$game" --size 720x1280 --script "$folder/window.txt"
timeout 120 "$game" --headless --size 720x1280 --script "$folder/memory.txt"
said=$(TARNVIK_PICTURES="$folder/window.png:$folder/memory.png" dotnet "$tests" -explicit only -class '*.WindowPictureTests' -noLogo -noColor) &&
    grep -q "Total: 1," <<<"$said" || { echo "$said"; exit 1; }

# Where a scene can't begin, a box says why and waits. A black window would close well when it is asked to.
code=0
xvfb-run -a -s "-screen 0 1280x1400x24" timeout --preserve-status 10 "$game" --data "$folder/fails" --setting Account.none=1 2> /dev/null || code=$?
[ "$code" = 143 ] || { echo "A game that can't begin ends with $code, so it said nothing"; exit 1; }
