#!/usr/bin/env bash
# Runs the packed Windows program with Wine: wins a level in the app window, starts the game again, and checks that the win was saved.
#   tests/windows.sh FOLDER
set -euo pipefail

# Run this whole script on one virtual screen. Some programs of Wine stay open in the background, and all later programs must use the same screen.
[ "${2:-}" = there ] || exec xvfb-run -a -s "-screen 0 1280x1400x24" "$0" "$1" there

game=$1/Tarnvik.exe
folder=$(mktemp -d)
# Wine can't run .NET while .NET protects its code in memory, so the last setting turns that off.
# WINEDLLOVERRIDES turns off parts of Wine for old programs. Wine would otherwise ask whether it should install them.
export WINEPREFIX=$folder/wine WINEDEBUG=-all WINEDLLOVERRIDES="mscoree,mshtml=" DOTNET_EnableWriteXorExecute=0
trap 'wineserver -k || true; wineserver -w || true; rm -rf "$folder"' EXIT

cat > "$folder/wins.txt" <<'END'
tap btnStart
until MenuPlay
tap btn_play
play win
until MenuComplete
wait 1
quit
END
cat > "$folder/again.txt" <<'END'
until btnStart ۱۳
expect akharinMarhale 12
quit
END

play() {
    local script=$1 code=0 said
    shift
    said=$(timeout -k 5 180 wine "$game" \
        --strict --data "Z:$folder/player" --script "Z:$folder/$script" "$@" 2>&1) || code=$?
    [ "$code" = 0 ] || { echo "$script has failed with the exit code $code: $said"; exit 1; }
}

timeout -k 5 120 wineboot -i >/dev/null 2>&1
play wins.txt --won 11 --seed 2
play again.txt
