#!/usr/bin/env bash
# Runs a script in a real app window on a virtual screen, and compares its screenshot with one that the same script takes without a window.
# Then starts a game with a mistake in its settings, which must show an error message. Everything must be built before.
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

# If a scene can't start, the game shows an error message and waits. "timeout" then ends it with the exit code 143.
# Without the message, there would be a black window. It would close normally, with another exit code.
code=0
xvfb-run -a -s "-screen 0 1280x1400x24" timeout --preserve-status 10 "$game" --data "$folder/fails" --setting Account.none=1 2> /dev/null || code=$?
[ "$code" = 143 ] || { echo "A game that can't start has ended with the exit code $code, so it hasn't shown an error message"; exit 1; }
