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
  if command -v apt-get >/dev/null && as_root apt-get update -qq >/dev/null 2>&1; then
    local package one names=()
    for package in "${packages[@]}"; do
      for one in ${package//|/ }; do apt-cache show "$one" >/dev/null 2>&1 && break; done
      names+=("$one")
    done
    local install=(as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends)
    # One package that can't be had must not keep the others away.
    "${install[@]}" "${names[@]}" >/dev/null 2>&1 ||
      for one in "${names[@]}"; do "${install[@]}" "$one" >/dev/null 2>&1 || echo "Could not install $one"; done
  elif [ ${#needed[@]} -gt 0 ]; then
    echo "Please install them (names as in Debian): ${needed[*]}" >&2
    exit 1
  fi
}

npm_answers() {
  # Nobody is asked for a password at each start.
  there npm || as_root timeout 5 apt-get update -qq -o APT::Update::Error-Mode=any </dev/null >/dev/null 2>&1 || return 1
  ! there npm || timeout 3 npm view vazirmatn version --fetch-retries=0 >/dev/null 2>&1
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
