#!/usr/bin/env bash
# Prints the copyright notices and licences that must be distributed with the game. The file PACKAGES has the folder of one package in each line.
#   tools/notices.sh PACKAGES > NOTICES
# Fails if a package says nothing about its licence, or if it only names a licence whose text is in no other package.
set -euo pipefail

# Many packages only name their licence. Its text must then be in another package, where it is found by these words.
declare -A words=(
  [MIT]='Permission is hereby granted, free of charge'
  [Apache-2.0]='END OF TERMS AND CONDITIONS'
  [Zlib]="This software is provided 'as-is'"
)

# Libraries that are in a package although it doesn't mention them: the library, its copyright and its licence.
declare -A contents=(
  [ppy.SDL3-CS]='Simple DirectMedia Layer|Copyright (C) 1997-2026 Sam Lantinga|Zlib'
  [SQLitePCLRaw.lib.e_sqlite3]='SQLite|Given to the public domain by its authors|'
)

notices=$(mktemp)
trap 'rm -f "$notices"' EXIT
declare -A named=() printed=()
about() { grep -oPm 1 "<$1\b[^>]*>\K[^<]+" "$folder"/*.nuspec || true; }
fail() { echo "No licence text for $1" >&2; exit 1; }

# Prints the heading for a package or library. Arguments: name, copyright holder, name of the licence.
head_of() {
  printf '\n%s\n%s\n%s\n' "$(printf '=%.0s' {1..80})" "$1" "$2"
  [ -z "$3" ] || printf 'Licence: %s\n' "$3"
}

while read -r folder; do
  name=$(about id) licence=$(about license)
  holder=$(about copyright)
  head_of "$name $(about version)" "${holder:-$(about authors)}" "$licence"
  texts=$(find "$folder" -maxdepth 1 -iregex '.*/\(licen[cs]e\|copying\|notice\|third-party-notices\)\(\.[a-z]*\)?' | sort)
  if [ -n "$texts" ]; then
    while read -r text; do
      # Several packages of one publisher can have the same text. Print it only once.
      sum=$(cksum < "$text")
      if [ -n "${printed[$sum]:-}" ]; then printf '\nAs with %s\n' "${printed[$sum]}"; else echo; cat "$text"; fi
      printed[$sum]=${printed[$sum]:-$name}
    done <<<"$texts"
    continue
  fi
  named[${licence:-none}]=$name
  [ -d "$folder/runtimes" ] || continue
  IFS='|' read -r library holder licence <<<"${contents[$name]:-}"
  [ -n "$library" ] || fail "the libraries in $name"
  head_of "$library, in $name" "$holder" "$licence"
  [ -z "$licence" ] || named[$licence]=$library
done < "$1" > "$notices"

for licence in "${!named[@]}"; do
  [ -n "${words[$licence]:-}" ] && grep -qF "${words[$licence]}" "$notices" || fail "${named[$licence]}, whose licence is $licence"
done
echo "This game contains software by other authors. If only the name of a licence is given, its text is
elsewhere in this file. The licences of the font and of the recorded instruments are in separate files."
tr -d '\r' < "$notices"
