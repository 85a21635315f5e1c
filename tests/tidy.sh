#!/usr/bin/env bash
# Runs clang-tidy, and remembers the files that are in order, since a look takes seconds:
#
#   tidy.sh BUILD_FOLDER all          every check of .clang-tidy on every source
#   tidy.sh BUILD_FOLDER coroutines   on every file that holds a coroutine, the two checks for those
#                                     that read freed memory after their first wait
set -euo pipefail
cd "$(dirname "$0")/.."

export build=$1 checks= kept=${ACUPUNCTURE_VIEWER_CACHE:-$HOME/.cache/acupuncture-viewer}/tidy
mkdir -p "$kept"

if [[ $2 = coroutines ]]; then
  checks='-*,cppcoreguidelines-avoid-*-coroutine*'
  files=$(grep -rlE '\bco_(await|return)\b' src tools tests --include='*.cpp' --include='*.h')
  export rules=$checks
else
  files=$(find src server tests tools -name '*.cpp')
  export rules=$(find .clang-tidy src server tests tools -name '*.h' -o -name .clang-tidy | sort | xargs cat | sha256sum)
fi

check() {
  local hash
  hash=$({ echo "$rules"; cat "$1"; } | sha256sum | cut -c 1-24)
  [[ -e $kept/$hash ]] && return
  clang-tidy-19 --quiet -p "$build" --checks="$checks" "$1" 2>/dev/null && touch "$kept/$hash"
}
export -f check

xargs -P "$(nproc)" -I FILE bash -c 'check FILE' <<<"$files"
