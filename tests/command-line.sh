#!/usr/bin/env bash
# Tests the whole program: its messages about wrong arguments, its files, a second player on the same server, and what remains after the process is killed.
#   tests/command-line.sh PROGRAM
set -euo pipefail
cd "$(dirname "$0")/.."

game=("$(realpath "$1")" --headless)
folder=$(mktemp -d)
host=
trap '[ -z "$host" ] || kill -9 "$host"; rm -rf "$folder"' EXIT
fail() { echo "$1"; exit 1; }

printf 'wait 8\nexpect Guest3 na\n' > "$folder/registers.txt"
printf 'wait 8\nexpect Guest3 ha\n' > "$folder/alone.txt"
printf 'wait 1000000000\n' > "$folder/stays.txt"

for wrong in "--level 0" "--demo map" "--won -5" "--won 5000" "--server ftp://x" "--clock noon" "--setting Prices" \
    "--data $folder/alone.txt/below"; do
    code=0
    said=$("${game[@]}" --script "$folder/alone.txt" $wrong 2>&1) || code=$?
    [ "$code" = 1 ] && [ "$(wc -l <<<"$said")" = 1 ] && [[ $said != *Guest3* ]] || fail "with $wrong, the exit code is $code and the output: $said"
done

"${game[@]}" --script "$folder/alone.txt" --server none

# If the game can't start, the reason must be in the log, which is in the player's folder.
"${game[@]}" --script "$folder/alone.txt" --data "$folder/fails" --setting Prices.Hearts=many > /dev/null 2>&1 && fail "a wrong setting is accepted"
grep -q 'start: Error: Settings/Prices' "$folder"/fails/log/game-1.txt || fail "the log doesn't say why the game has ended"

# The game must also work if it can't print anything, because the disk is full or the output is closed.
for nobody in '>/dev/full 2>&1' '>&- 2>&-'; do
    eval "'${game[0]}' --headless --script '$folder/alone.txt' --server none $nobody" || fail "with the output $nobody, the exit code is $?"
done

"${game[@]}" --script "$folder/stays.txt" --data "$folder/host" --server > "$folder/host.log" &
host=$!
for _ in $(seq 300); do address=$(grep -o 'http://[0-9.:]*' "$folder/host.log") && break || sleep 0.1; done
"${game[@]}" --script "$folder/registers.txt" --data "$folder/guest" --server "$address"

# Test the game without OpenSSL, by hiding it behind empty files. If a program uses OpenSSL and .NET finds no usable version, .NET ends the program.
mkdir "$folder/none"
touch "$folder"/none/libssl.so.{1.1,3,4}
bare() { LD_LIBRARY_PATH=$folder/none "${game[@]}" "$@" || fail "without OpenSSL, the exit code is $?"; }
bare --script "$folder/registers.txt" --data "$folder/bare"
bare --script "$folder/alone.txt" --server "https://${address#*//}" 2> /dev/null

kill -9 "$host"
wait "$host" 2>/dev/null || true
host=

said=$("${game[@]}" --script "$folder/registers.txt" --data "$folder/host" 2>&1) && [[ $said != *damaged* ]] || fail "after the game was killed, its next start fails: $said"
grep -q "$(cat "$folder/guest/device")" "$folder/host/town/town.json" || fail "after the game was killed, its server has lost the second player"
open=$(find "$folder/host" -type f -perm /077)
[ -z "$open" ] || fail "other users of this machine have access to $open"
