#!/usr/bin/env bash
# Writes what the licences of packages want to have handed out with them. The file PACKAGES names their folders, one a line.
#   tools/notices.sh PACKAGES > NOTICES
# Fails where a package says nothing, or names a licence whose words no other package brings.
set -euo pipefail

# Many packages only name their licence. By this, its words are known among those of the others.
declare -A words=(
  [MIT]='Permission is hereby granted, free of charge'
  [Apache-2.0]='END OF TERMS AND CONDITIONS'
  [Zlib]="This software is provided 'as-is'"
)

# Libraries that a package contains without a word about them.
declare -A contents=(
  [ppy.SDL3-CS]='Simple DirectMedia Layer|Copyright (C) 1997-2026 Sam Lantinga|Zlib'
  [SQLitePCLRaw.lib.e_sqlite3]='SQLite|Given to the public domain by its authors|'
)

notices=$(mktemp)
trap 'rm -f "$notices"' EXIT
declare -A named=() printed=()
about() { grep -oPm 1 "<$1\b[^>]*>\K[^<]+" "$folder"/*.nuspec || true; }
fail() { echo "No notice for $1" >&2; exit 1; }

# NAME HOLDER LICENCE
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
      # Packages of one house bring the same.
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
echo "This game contains the work of others. Where only the name of a licence stands, its words are found
elsewhere in this file. The typeface and the instruments have files of their own."
tr -d '\r' < "$notices"
