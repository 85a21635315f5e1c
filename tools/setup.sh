# Sourced by ./run, ./test, ./measure and ./package: says what it does, installs the Debian packages
# that are missing and builds a preset.

say() { printf '\033[1m%s\033[0m\n' "$*"; }
fail() { say "$*" >&2; exit 1; }

install_packages() {
  # dpkg-query fails when it doesn't know one of them, which is no failure here.
  missing=$({ dpkg-query -W -f '${db:Status-Status} ${Package}\n' $(cat tools/packages.txt) 2>/dev/null || true; } |
    awk '$1 == "installed" { print $2 }' | sort | comm -13 - <(sort tools/packages.txt))
  [ -z "$missing" ] && return
  say "Installing packages:" $missing
  as_root=
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "Installing needs root. Run as root: apt-get install" $missing
    sudo true || fail "Installing needs root, and sudo refused. Run as root: apt-get install" $missing
    as_root=sudo
  fi
  failed=
  # One broken source among others fails it, though all that is needed may be there.
  $as_root apt-get update -qq -o APT::Update::Error-Mode=any || {
    failed="\"apt-get update\" and "
    say "\"apt-get update\" failed for the reason above. Trying to install all the same."
  }
  $as_root env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
    fail "$failed\"apt-get install\" failed for the reason above."
}

# build PRESET [TARGET...]
build() {
  preset=$1
  shift
  folder=build/$preset
  mkdir -p "$folder" 2>/dev/null && [ -z "$(find "$folder" ! -user "$(id -u)" ! -writable -print -quit)" ] ||
    fail "$PWD/build can't be written. If root built there once, take it back: sudo chown -R $(id -un) '$PWD'"
  # A build folder works only where it was made.
  fresh=
  grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" || fresh=--fresh
  log=$folder/configure.log
  cmake --preset "$preset" $fresh >"$log" 2>&1 || { cat "$log"; fail "Setting up the build failed."; }
  say "Building"
  cmake --build --preset "$preset" ${@:+--target "$@"} || fail "Building failed."
}
