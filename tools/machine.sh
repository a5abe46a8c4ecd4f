# Read by the commands of the project's folder: finds out what the system lacks and installs it on Debian and Ubuntu.
#
#   explain "$@"                          answers --help by what stands at the head of the command
#   need COMMAND-OR-LIBRARY PACKAGE...    can't do without it
#   wish COMMAND-OR-LIBRARY PACKAGE...    does without it if it can't be had
#   window need|wish                      the same for the libraries of a window; under Wayland it does without those of X11
#   provide                               installs all that was missing; "a|b" is the first of them that there is
#   npm_answers                           whether what npm brings could be had now; takes some seconds at most
#   build ARGUMENTS                       dotnet build, silent when nothing is wrong

packages=() needed=()

explain() {
  case "${1:-}" in -h | --help) sed -n '1d; /^#/!q; s/^# \{0,1\}//p' "$self"; exit 0 ;; esac
}

there() {
  case "$1" in
    *.so.*) PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2>/dev/null | grep -F "$1" >/dev/null ;;
    *) command -v "$1" >/dev/null ;;
  esac
}

need() { there "$1" || { packages+=("${@:2}"); needed+=("${@:2}"); }; }
wish() { there "$1" || packages+=("${@:2}"); }

window() {
  need libGL.so.1 libgl1 libgl1-mesa-dri
  need libEGL.so.1 libegl1
  "$1" libX11.so.6 libx11-6
  "$1" libXext.so.6 libxext6
  "$1" libXcursor.so.1 libxcursor1
  "$1" libXi.so.6 libxi6
  "$1" libXrandr.so.2 libxrandr2
  "$1" libxkbcommon.so.0 libxkbcommon0
}

# Runs a command as root, if we may.
as_root() {
  if [ "$(id -u)" = 0 ]; then "$@"
  elif command -v sudo >/dev/null && { sudo -n true 2>/dev/null || [ -t 0 ]; }; then sudo "$@"
  else return 1
  fi
}

provide() {
  [ "$(uname -s)" = Linux ] && [ ${#packages[@]} -gt 0 ] || return 0
  echo "Missing on this machine: ${packages[*]}"
  if command -v apt-get >/dev/null && as_root true; then
    echo "Installing them takes some minutes."
    update_lists
    local package one names=() left=()
    for package in "${packages[@]}"; do
      for one in ${package//|/ }; do apt-cache show "$one" >/dev/null 2>&1 && break; done
      names+=("$one")
    done
    local install=(as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends)
    # After a desktop's start automatic updates may be at it for a while.
    "${install[@]}" -o DPkg::Lock::Timeout=300 "${names[@]}" >/dev/null 2>&1 ||
      # One package that can't be had must not keep the others away.
      for one in "${names[@]}"; do "${install[@]}" "$one" >/dev/null 2>&1 || left+=("$one"); done
    [ ${#left[@]} = 0 ] || echo "Could not install them, please do it yourself: ${left[*]}"
  elif [ ${#needed[@]} -gt 0 ]; then
    echo "Please install them (names as in Debian): ${needed[*]}" >&2
    exit 1
  fi
}

# What comes of it decides nothing: one source that fails leaves the others, and old lists will mostly do.
# apt itself doesn't wait for another program that fetches them.
update_lists() {
  local try said
  for try in {1..20}; do
    if said=$(as_root env LC_ALL=C apt-get update -qq 2>&1) || [[ $said != *"Could not get lock"* ]]; then return; fi
    sleep 3
  done
}

npm_answers() {
  if there npm; then timeout 3 npm view vazirmatn version --fetch-retries=0 >/dev/null 2>&1
  # Nobody is asked for a password at each start. One source that answers is enough.
  else { as_root env LC_ALL=C timeout 5 apt-get update </dev/null 2>/dev/null || :; } | grep -E '^(Hit|Get):[0-9]+ https?:' >/dev/null
  fi
}

build() {
  local said
  # Starting more build processes costs more than the few projects gain by them.
  said=$(dotnet build -m:1 -v q "-clp:ErrorsOnly;WarningsOnly" "$@" 2>&1) || { grep -vE '^( *|Build FAILED.|Time Elapsed .*| *[0-9]+ (Warning|Error)\(s\))$' <<<"$said" | sort -u; return 1; }
  # What npm could not bring, and packages with a known weak spot.
  grep -oP 'warning (MISSING|NU190[1-4]): \K.*?(?= \[|$)' <<<"$said" | sort -u || true
}

command -v dotnet >/dev/null || { echo "Please install the .NET 10 SDK first: https://dotnet.microsoft.com/download" >&2; exit 1; }
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1
