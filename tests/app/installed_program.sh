#!/usr/bin/env bash
# Installs the program of a debug build and runs it as a user would, but without a display: the only
# test that goes through `main` and the real frame loop.
#
#   installed_program.sh BUILD_FOLDER
set -euo pipefail

scratch=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; rm -rf "$scratch"' EXIT
DESTDIR=$scratch cmake --install "$1" --prefix /usr >/dev/null
program=$scratch/usr/bin/acupuncture-viewer log=$scratch/log
cd "$scratch"
touch "$log"

unset DISPLAY WAYLAND_DISPLAY SDL_VIDEODRIVER ACUPUNCTURE_VIEWER_DEPLOYMENT
export XDG_DATA_HOME=$scratch/data XDG_CONFIG_HOME=$scratch/config SDL_AUDIODRIVER=dummy LC_ALL=C

fail() { cat "$log"; echo "Failed: $*"; exit 1; }

grep -qx 'Exec="/usr/bin/acupuncture-viewer"' usr/share/applications/acupuncture-viewer.desktop ||
  fail "the desktop entry holds another path"

# expect STATUS TEXT ARGUMENT...
expect() {
  local said status=0
  said=$(timeout 120 "$program" "${@:3}" 2>&1) || status=$?
  [[ $status = "$1" && $said == *"$2"* ]] || fail "expected $1 and \"$2\", but got $status and: $said"
}

expect 0 "Acupuncture Viewer" --version
expect 0 Usage --help
expect 2 Usage --nonsense
expect 1 "no display"

export SDL_VIDEODRIVER=offscreen
__EGL_VENDOR_LIBRARY_FILENAMES=/dev/null expect 1 "OpenGL ES 3 is missing"
"$program" 2>"$log" &
app=$!
timeout 120 grep -qm 1 "Found AutoLocate Managers" <(tail --pid $app -n +1 -f "$log") ||
  fail "the main scene did not come up"
expect 1 "running already"
kill $app
wait $app || fail "it did not end in order"
grep -qF "$scratch/usr/lib/acupuncture-viewer" "$log" || fail "it read other data than the installed"
! grep -q '^error' "$log" || fail "it logged an error"

rm usr/lib/acupuncture-viewer/assets/scenes/Main.*
expect 1 error
