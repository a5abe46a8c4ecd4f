# Functions that the scripts in the project's root folder share. They find out which packages the system lacks, and install them on Debian and Ubuntu.
#
#   explain "$@"                          if the user has asked for --help, prints the comment at the head of the script and ends it
#   need COMMAND-OR-LIBRARY PACKAGE...    if the command or library is missing, these packages must be installed
#   wish COMMAND-OR-LIBRARY PACKAGE...    the same, but the script also works without them
#   window need|wish                      the same for the libraries that an app window needs. "wish" is for X11, which isn't needed under Wayland
#   provide                               installs all packages that are missing. "a|b" stands for the first of these packages that exists
#   npm_answers                           succeeds if the npm packages can be downloaded now. Takes a few seconds at most
#   build ARGUMENTS                       runs "dotnet build" and prints nothing except warnings and errors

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

# Runs a command as root. Fails if the user isn't allowed to do that.
as_root() {
  if [ "$(id -u)" = 0 ]; then "$@"
  elif command -v sudo >/dev/null && { sudo -n true 2>/dev/null || [ -t 0 ]; }; then sudo "$@"
  else return 1
  fi
}

provide() {
  [ "$(uname -s)" = Linux ] && [ ${#packages[@]} -gt 0 ] || return 0
  echo "These packages are missing: ${packages[*]}"
  if command -v apt-get >/dev/null && as_root true; then
    echo "Installing them. This may take some minutes."
    update_lists
    local package one names=() left=()
    for package in "${packages[@]}"; do
      for one in ${package//|/ }; do apt-cache show "$one" >/dev/null 2>&1 && break; done
      names+=("$one")
    done
    local install=(as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends)
    # Wait up to 5 minutes if automatic updates are installing packages, which is common after the start of a desktop.
    "${install[@]}" -o DPkg::Lock::Timeout=300 "${names[@]}" >/dev/null 2>&1 ||
      # If that fails, install the packages one by one, so that one unavailable package doesn't prevent the others.
      for one in "${names[@]}"; do "${install[@]}" "$one" >/dev/null 2>&1 || left+=("$one"); done
    [ ${#left[@]} = 0 ] || echo "These packages could not be installed. Please install them yourself: ${left[*]}"
  elif [ ${#needed[@]} -gt 0 ]; then
    echo "Please install them. Their names in Debian are: ${needed[*]}" >&2
    exit 1
  fi
}

# Downloads the lists of available packages. Errors are ignored: if one package source fails, the others still work, and old lists are usually good enough.
# Only tries again if another program is downloading the lists, because apt-get doesn't wait for that.
update_lists() {
  local try said
  for try in {1..20}; do
    if said=$(as_root env LC_ALL=C apt-get update -qq 2>&1) || [[ $said != *"Could not get lock"* ]]; then return; fi
    sleep 3
  done
}

npm_answers() {
  if there npm; then timeout 3 npm view vazirmatn version --fetch-retries=0 >/dev/null 2>&1
  # npm would have to be installed first, so find out whether any package source can be reached. Without an input, sudo can't ask for a password.
  else { as_root env LC_ALL=C timeout 5 apt-get update </dev/null 2>/dev/null || :; } | grep -E '^(Hit|Get):[0-9]+ https?:' >/dev/null
  fi
}

build() {
  local said
  # Only use one build process (-m:1). With so few projects, starting more processes takes longer than it saves.
  said=$(dotnet build -m:1 -v q "-clp:ErrorsOnly;WarningsOnly" "$@" 2>&1) || { grep -vE '^( *|Build FAILED.|Time Elapsed .*| *[0-9]+ (Warning|Error)\(s\))$' <<<"$said" | sort -u; return 1; }
  # Only print warnings about missing npm packages, and about packages with known security problems.
  grep -oP 'warning (MISSING|NU190[1-4]): \K.*?(?= \[|$)' <<<"$said" | sort -u || true
}

command -v dotnet >/dev/null || { echo "Please install the .NET 10 SDK first: https://dotnet.microsoft.com/download" >&2; exit 1; }
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1
