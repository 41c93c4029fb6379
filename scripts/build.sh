# What ./play and ./test share: installs the packages that are missing, makes the key file and builds into build/.
# Sourced by them, with the project's folder as the current one.
set -euo pipefail

packages=(g++ cmake ninja-build pkg-config libsdl2-dev libsdl2-ttf-dev libsdl2-image-dev libsndfile1-dev
          libharfbuzz-dev libglm-dev libgles-dev libegl-dev libgl1-mesa-dri libegl-mesa0 libcurl4-openssl-dev libcrypt-dev
          fonts-noto-cjk fonts-symbola libgtest-dev libbenchmark-dev)

fail() {
  echo "$1" >&2
  exit 1
}

# Makes the folder where it is missing, and names what can't be written: the folder itself, or what somebody else has left
# in it, as a run as root does.
need_folder() {   # need_folder FOLDER
  mkdir -p "$1" 2>/dev/null || fail "The folder $(realpath -m "$1") can't be made."
  local locked
  locked=$(find "$1/" ! -type l ! -writable \( -samefile "$1" -o ! -user "$(id -u)" \) -print -quit 2>/dev/null) || true
  [ ! -e "$locked" ] || fail "$(realpath "$locked") can't be written. It belongs to $(stat -c %U "$locked")."
}

install_packages() {
  local missing=() package
  for package in "${packages[@]}"; do
    [ "$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  local as_root=()
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "These packages are missing; install them as root: apt-get install ${missing[*]}"
    as_root=(sudo)
  fi
  echo "Installing ${missing[*]}"
  "${as_root[@]}" apt-get update -qq || fail "The package lists can't be read."
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" \
    >/dev/null || fail "The packages can't be installed: ${missing[*]}"
}

# 50 scrambling keys of 66 letters and digits, shared by the client and its server; never in git.
make_keys() {
  [ -s config/keys.txt ] && [ -r config/keys.txt ] && return
  need_folder config
  # "head" ends the pipe early, which counts as a failure.
  (umask 077; LC_ALL=C tr -dc 'A-Za-z0-9' </dev/urandom | fold -w 66 | head -n 50 >config/keys.txt.new) || true
  mv config/keys.txt.new config/keys.txt
}

# The objects that were compiled with warnings the last time, where the compiler is Debian 12's: others find more of them
# with each version.
warned() {
  [[ $(${CXX:-c++} --version) != *"(Debian 12."* ]] ||
    awk '/Building CXX object/ { object = $NF } /\[-W/ { print object }' build/build.log
}

show_log() { grep -ve '^\[[0-9]' -e '^ninja: Entering' build/build.log || true; }   # what the compiler said

build() {   # build TARGET..., or all: then warnings are failures, too
  # With one of these in a path the build tools fail, or build everything anew each time.
  local misread=$'\'"&*;<>?[]\\^`|\t\n'
  local found=${PWD//[!"$misread"]/}
  [ -z "$found" ] ||
    fail "The game can't be built in $PWD, since the build tools misread $found in a path. Move or rename the folder."
  need_folder build
  exec 9>build/lock
  flock --nonblock 9 || { echo "Another ./play or ./test is building here; waiting for it"; flock 9; }
  install_packages 9>&-   # a service that comes with them would keep the lock
  make_keys
  # A build knows its folder by name: in one that was moved or copied it would go on with the files of the old place.
  if [ ! -f build/build.ninja ] || [ ! "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' build/CMakeCache.txt)" -ef . ]; then
    echo "Preparing the build"
    rm -rf build/build.ninja build/bin
    cmake --fresh -S . -B build -G Ninja >/dev/null || fail "The build can't be prepared."
  fi
  [ -e build/bin/galvory ] && echo "Building what is new" || echo "Building the game, which takes some minutes"
  # Ninja shows warnings only while it compiles, so what had some is compiled again.
  [ ! -e build/build.log ] || warned | (cd build && xargs -r rm -f)
  ninja -C build "$@" &>build/build.log || { show_log; fail "The build failed."; }
  [ "$1" != all ] || [ -z "$(warned)" ] || { show_log; fail "The tests don't run while there are warnings."; }
  exec 9>&-
}
