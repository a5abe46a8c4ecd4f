#!/usr/bin/env bash
# Plays the packed Windows program under Wine, in its window: it wins a level, saves, and finds that win at its next start.
#   tests/windows.sh FOLDER
set -euo pipefail

# The programs of Wine that stay for the next ones want them on the same screen.
[ "${2:-}" = there ] || exec xvfb-run -a -s "-screen 0 1280x1400x24" "$0" "$1" there

game=$1/Tarnvik.exe
folder=$(mktemp -d)
# Wine itself fails on what .NET does with its memory unless that is turned off. Its helpers for old programs would ask questions.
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
    [ "$code" = 0 ] || { echo "$script ends with $code: $said"; exit 1; }
}

timeout -k 5 120 wineboot -i >/dev/null 2>&1
play wins.txt --won 11 --seed 2
play again.txt
