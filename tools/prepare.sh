# What ./play and ./test share. Both are in the project's folder when they read this.
#
#   Install                   brings in what tools/packages.txt names and this machine lacks
#   Build PRESET [TARGET…]    configures once, builds what has changed; JOBS limits the cores used

set -euo pipefail

Fail() {
  echo "$*" >&2
  exit 1
}

Install() {
  command -v dpkg-query >/dev/null || Fail "Velmor is built on Debian 12; please start it there."
  local missing
  missing=$(comm -23 <(sort tools/packages.txt) \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u) | xargs)
  [ -n "$missing" ] || return 0

  local root=()
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || Fail "Please install these packages as root, then start again: $missing"
    root=(sudo)
  fi
  echo "Installing what Velmor needs from Debian${root:+ (sudo may ask for your password)}: $missing"
  mkdir -p build
  "${root[@]}" sh -c 'export DEBIAN_FRONTEND=noninteractive
    apt-get update && apt-get install --yes --no-install-recommends "$@"' - $missing >build/install.log 2>&1 ||
    Fail "That failed. Please check the network and Debian's package sources, then start again." \
      "What apt-get said is in build/install.log."
}

Build() {
  local folder=build/$1
  if [ ! "$folder/build.ninja" -nt CMakePresets.json ] ||
    ! grep -qsx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt"; then
    echo "Building Velmor; the first time takes a few minutes."
    mkdir -p "$folder"
    cmake --fresh --preset "$1" >"$folder/configure.log" 2>&1 ||
      Fail "The build could not be set up; $folder/configure.log says why."
    touch "$folder/build.ninja"
  fi
  ninja -C "$folder" ${JOBS:+-j "$JOBS"} "${@:2}" | ShowProgress || Fail "The build failed; the reason stands above."
}

# Progress stays on one line and only a person sees it; everything else that ninja says is about a failure.
ShowProgress() {
  local line
  while IFS= read -r line; do
    case $line in
      "ninja: Entering directory"* | "ninja: no work to do."* | "[0/"* | "-- "*) ;;
      "["*/*"] "*) [ ! -t 1 ] || printf '\r\e[K%.*s' "$((${COLUMNS:-80} - 1))" "$line" ;;
      *) printf '%s\n' "$line" ;;
    esac
  done
  [ ! -t 1 ] || printf '\r\e[K'
}
