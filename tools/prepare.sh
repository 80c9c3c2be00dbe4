# What ./play and ./test share. Both are in the project's folder when they read this.
#
#   Install                   brings in what tools/packages.txt asks for and this machine lacks
#   Build PRESET [TARGET…]    configures once, builds what has changed; JOBS limits the compilers at work

set -euo pipefail
trap 'echo; exit 130' INT  # whoever breaks off needs no reason

Fail() {
  echo "$*" >&2
  exit 1
}

# Whether this folder is one's own, also after "sudo ./play", which leaves a build that only root may write to. In
# somebody else's one plays what was built there.
IsOwn() { [ -w . ] && { [ -O . ] || [ -w build ] || [ ! -e build ]; }; }

# Who starts twice waits for the first, unless the folder is where nothing can be locked.
Lock() {
  { exec 9>"$1"; } 2>/dev/null ||
    Fail "You may not write to the folder build, as after \"sudo ./play\". Please remove it, then start again:
  sudo rm -r ${PWD@Q}/build"
  flock -w 1 9 || { echo "Velmor is being built already; this waits for it."; flock 9 || true; }
}

# Another one whenever something else is needed or installed, and on another computer.
Packages() { cat tools/packages.txt /var/lib/dpkg/status 2>/dev/null | sha1sum; }

# Packages of others may stay broken, whatever apt-get would do about them. So it is asked whether what is whole here
# would do, and told neither of sources to install more from nor of packages that it must hold.
IsMissing() {
  sed 's/^Status: hold /Status: install /; s/^Status: .* half-installed$/Status: deinstall ok config-files/' \
    /var/lib/dpkg/status >build/status
  ! apt-get satisfy --simulate --no-install-recommends -o Dir::State::status="$PWD/build/status" \
    -o Dir::Etc=/nowhere -o APT::Default-Release= "$1" &>/dev/null
}

Install() {
  local looked=build/packages needed inTheWay byHand root=()
  IsOwn || Fail "You may not build in this folder. Please start from a copy of your own."
  mkdir -p build
  Lock build/lock
  [ "$(cat "$looked" 2>/dev/null)" != "$(Packages)" ] || return 0

  command -v apt-get >/dev/null || Fail "Velmor is built on Debian 12 or 13; please start it there."
  needed=$(paste -sd, tools/packages.txt)
  if IsMissing "$needed"; then
    byHand="do this as root, then start again:
  apt-get update; apt-get satisfy --no-install-recommends '$needed'"
    inTheWay=$(apt-get satisfy --simulate --no-install-recommends "$needed" 2>/dev/null |
      sed -n 's/^Remv \([^ ]*\).*/\1/p' | paste -sd' ') || true
    [ -z "$inTheWay" ] || Fail "What Velmor needs would take the place of $inTheWay. If that may go, $byHand"
    if [ "$(id -u)" != 0 ]; then
      command -v sudo >/dev/null || Fail "Please $byHand"
      root=(sudo)
    fi
    echo "Installing what Velmor needs from Debian${root:+ (sudo may ask for your password)}."
    "${root[@]}" true || Fail "Please $byHand"  # not everybody may use sudo
    # Nobody would see a question about a file that was changed by hand: it stays.
    "${root[@]}" sh -c 'export DEBIAN_FRONTEND=noninteractive
      dpkg --force-confold --configure --pending  # another installation may have been broken off
      apt-get update || { sleep 20; apt-get update; }  # the system may be doing so itself, or one source be broken
      apt-get satisfy --yes --no-remove --no-install-recommends -o DPkg::Options::=--force-confold \
        -o DPkg::Lock::Timeout=600 "$1"' - "$needed" \
      >build/install.log 2>&1 9>&- ||  # or a service that this starts would keep the next start waiting
      ! IsMissing "$needed" ||
      Fail "That failed; build/install.log has what apt-get said. It needs the network and the package sources of" \
        "Debian 12 or 13."
  fi
  Packages >"$looked"
}

# One compiler takes a third of a gigabyte, a few take up to three times that.
JobsForMemory() {
  awk -v cores="$(nproc)" '/^MemAvailable/ { jobs = int($2 / 5e5) }
    END { print(jobs < 1 ? 1 : jobs < cores ? jobs : cores) }' /proc/meminfo
}

Build() {
  local folder=build/$1
  mkdir -p "$folder"
  Lock "$folder/lock"
  if [ ! "$folder/build.ninja" -nt CMakePresets.json ] || [ ! "$folder/build.ninja" -nt build/packages ] ||
    ! grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt"; then
    echo "Building Velmor; the first time takes a few minutes."
    rm -f "$folder/build.ninja"  # or the next start would take it for whole if this is broken off
    cmake --fresh --preset "$1" >"$folder/configure.log" 2>&1 ||
      Fail "The build could not be set up; $folder/configure.log says why."
    touch "$folder/build.ninja"
  fi
  ninja -C "$folder" -j "${JOBS:-$(JobsForMemory)}" "${@:2}" 2>&1 | ShowProgress ||
    Fail "The build failed; the reason stands above."
  exec 9>&-  # or the game would keep the next build waiting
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
