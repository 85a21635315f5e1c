#!/usr/bin/env bash
# Coroutines whose parameters are references, or that are lambdas with captures, read freed memory
# after their first wait. Looks for them in every file that holds a coroutine, and remembers the files
# that are in order, since a look takes seconds:
#
#   coroutines.sh BUILD_FOLDER
set -euo pipefail
cd "$(dirname "$0")/.."

export build=$1 kept=${ACUPUNCTURE_VIEWER_CACHE:-$HOME/.cache/acupuncture-viewer}/coroutines
mkdir -p "$kept"

check() {
  local hash
  hash=$(sha256sum <"$1" | cut -c 1-24)
  [[ -e $kept/$hash ]] && return
  clang-tidy-19 --quiet -p "$build" --warnings-as-errors='*' \
    --checks='-*,cppcoreguidelines-avoid-*-coroutine*' "$1" 2>/dev/null && touch "$kept/$hash"
}
export -f check

grep -rlE '\bco_(await|return)\b' src tools tests --include='*.cpp' --include='*.h' |
  xargs -P 4 -I FILE bash -c 'check FILE'
