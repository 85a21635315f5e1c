# Sourced by ./run, ./test and ./measure: says what it does, installs the Debian packages that are
# missing and builds a preset.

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
    as_root=sudo
  fi
  $as_root apt-get update -qq || fail "The list of packages could not be fetched. Is there a network?"
  $as_root env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
    fail "The packages could not be installed."
}

# build PRESET [TARGET...]
build() {
  preset=$1
  shift
  mkdir -p "build/$preset"
  log=build/$preset/configure.log
  cmake --preset "$preset" >"$log" 2>&1 || { cat "$log"; fail "Setting up the build failed."; }
  say "Building"
  cmake --build --preset "$preset" ${@:+--target "$@"} || fail "Building failed."
}
