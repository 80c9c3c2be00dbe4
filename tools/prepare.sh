# What ./play and ./test share. Both are in the project's folder when they read this.
#
#   Install                   brings in what tools/packages.txt asks for and this machine lacks
#   Build PRESET [TARGET…]    configures once, builds what has changed; JOBS limits the cores used

set -euo pipefail

Fail() {
  echo "$*" >&2
  exit 1
}

Install() {
  local looked=build/packages needed missing inTheWay byHand root=()
  # Nothing was installed or removed since it was all there.
  [ ! "$looked" -nt tools/packages.txt ] || [ ! "$looked" -nt /var/lib/dpkg/status ] || return 0

  command -v apt-get >/dev/null || Fail "Velmor is built on Debian 12 or 13; please start it there."
  mkdir -p build
  needed=$(paste -sd, tools/packages.txt)
  if ! missing=$(apt-get satisfy --simulate -qq -o APT::Get::Show-User-Simulation-Note=false \
    --no-install-recommends "$needed" 2>/dev/null) || [ -n "$missing" ]; then
    byHand="do this as root, then start again:
  apt-get update && apt-get satisfy --no-install-recommends '$needed'"
    inTheWay=$(sed -n 's/^Remv \([^ ]*\).*/\1/p' <<<"$missing" | paste -sd' ')
    [ -z "$inTheWay" ] || Fail "What Velmor needs would take the place of $inTheWay. If that may go, $byHand"
    if [ "$(id -u)" != 0 ]; then
      command -v sudo >/dev/null || Fail "Please $byHand"
      root=(sudo)
    fi
    echo "Installing what Velmor needs from Debian${root:+ (sudo may ask for your password)}."
    "${root[@]}" sh -c 'export DEBIAN_FRONTEND=noninteractive
      apt-get update && apt-get satisfy --yes --no-remove --no-install-recommends "$1"' - "$needed" \
      >build/install.log 2>&1 ||
      Fail "That failed; build/install.log has what apt-get said. It needs the network and the package sources of" \
        "Debian 12 or 13."
  fi
  touch "$looked"
}

Build() {
  local folder=build/$1
  if [ ! "$folder/build.ninja" -nt CMakePresets.json ] ||
    ! grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt"; then
    echo "Building Velmor; the first time takes a few minutes."
    mkdir -p "$folder"
    cmake --fresh --preset "$1" >"$folder/configure.log" 2>&1 ||
      Fail "The build could not be set up; $folder/configure.log says why."
    touch "$folder/build.ninja"
  fi
  ninja -C "$folder" ${JOBS:+-j "$JOBS"} "${@:2}" 2>&1 | ShowProgress ||
    Fail "The build failed; the reason stands above."
}

# Progress stays on one line and only a person sees it; everything else that ninja says is about a failure.
ShowProgress() {
  local line clear=
  [ ! -t 1 ] || clear=$'\r\e[K'
  while IFS= read -r line; do
    case $line in
      "ninja: Entering directory"* | "ninja: no work to do."* | "[0/"* | "-- "*) ;;
      "["*/*"] "*) [ -z "$clear" ] || printf '%s%.*s' "$clear" "$((${COLUMNS:-80} - 1))" "$line" ;;
      *) printf '%s\n' "$clear$line" ;;
    esac
  done
  printf '%s' "$clear"
}
