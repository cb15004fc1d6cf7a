# Sourced by ./play and ./test. Checks that the .NET SDK is installed. On Debian and Ubuntu, also installs missing system
# packages that are needed to open a window.

if ! command -v dotnet >/dev/null; then
  echo 'Please install the .NET SDK, version 10, to build the game: https://dotnet.microsoft.com/download' >&2
  exit 1
fi

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
# The game's program doesn't search PATH for .NET, which may be in the user's home folder.
dotnet_folder=$(dirname "$(readlink -f "$(command -v dotnet)")")
[[ ! -d $dotnet_folder/host/fxr ]] || export DOTNET_ROOT=${DOTNET_ROOT:-$dotnet_folder}

window_packages=(libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6 libgl1 libgl1-mesa-dri)

# Installs missing packages. Without the rights for that, prints the command to install them.
need_packages() {
  command -v apt-get >/dev/null || return 0
  local there missing=() package
  there=" $(dpkg-query -W -f='${Package}/${db:Status-Abbrev} ' "$@" 2>/dev/null) " || true
  for package in "$@"; do
    [[ $there == *" $package/ii "* ]] || missing+=("$package")
  done
  ((${#missing[@]})) || return 0

  local as_root=()
  if ((EUID != 0)); then
    if ! command -v sudo >/dev/null || { [[ ! -t 0 ]] && ! sudo -n true 2>/dev/null; }; then
      echo "Missing: please run 'sudo apt-get install ${missing[*]}'." >&2
      return 0
    fi
    as_root=(sudo)
  fi
  echo "Installing ${missing[*]} ..." >&2
  local install=("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=120)
  { "${install[@]}" install -y --no-install-recommends "${missing[@]}" ||
    { "${install[@]}" update && "${install[@]}" install -y --no-install-recommends "${missing[@]}"; }; } </dev/null >/dev/null 2>&1 ||
    echo "They could not be installed: please run 'sudo apt-get install ${missing[*]}'." >&2
}
