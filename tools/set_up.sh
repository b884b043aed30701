# Sourced by ./play and ./check: `build PRESET TARGET…` installs what is missing and builds.

# Debian 12 has a Boost that is new enough beside its usual one.
grep -qs bookworm /etc/os-release && boost=1.81 || boost=
packages="build-essential cmake ninja-build ccache mold pkg-config libsdl2-dev libsdl2-image-dev
  libsdl2-ttf-dev libsdl2-mixer-dev libboost$boost-dev libboost-json$boost-dev
  libboost-url$boost-dev libsqlitecpp-dev libsqlite3-dev libutfcpp-dev libcli11-dev libssl-dev
  liblz4-dev liblzma-dev libpugixml-dev libgtest-dev libbenchmark-dev fonts-lxgw-wenkai python3
  libdecor-0-plugin-1-cairo ${boost:+clang-format-14}"

install_missing() {
  command -v apt-get >/dev/null || return 0  # another system: CMake says what it doesn't find
  local missing="" p as_root=""
  local have; have=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' 2>/dev/null) "
  for p in $packages; do
    [[ $have == *" installed:$p "* ]] || missing+=" $p"
  done
  [ -n "$missing" ] || return 0
  echo "Installs these packages:$missing"
  if [ "$(id -u)" != 0 ]; then
    if ! command -v sudo >/dev/null; then
      echo "That needs root, and there is no sudo. As root: apt-get install$missing" >&2
      exit 1
    fi
    as_root=sudo
  fi
  $as_root apt-get update -qq
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing
}

# A compiler takes up to 700 MB.
jobs_that_fit() {
  local cores fit
  cores=$(nproc)
  fit=$(awk '/^MemAvailable/ {print int($2 / 700000)}' /proc/meminfo 2>/dev/null)
  fit=${fit:-$cores}
  echo $((fit < 1 ? 1 : fit < cores ? fit : cores))
}

build() {
  local preset=$1 log jobs; shift
  install_missing
  jobs=$(jobs_that_fit)
  log=$(mktemp)
  # Also when the folder has been moved or copied since.
  if [ ! -f "build/$preset/build.ninja" ] ||
    ! grep -sqxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$preset/CMakeCache.txt"; then
    echo "Builds the game. The first time takes some minutes."
    cmake --fresh --preset "$preset" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
  fi
  if [ -t 1 ]; then
    cmake --build --preset "$preset" -j "$jobs" --target "$@" || exit 1
  else
    cmake --build --preset "$preset" -j "$jobs" --target "$@" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
  fi
  rm -f "$log"
}
