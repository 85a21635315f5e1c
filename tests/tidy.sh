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
find "$kept" -ignore_readdir_race -type f -mtime +30 -delete

# The files of a floor on one line, its headers first; the longest lines come first.
by_floor() {
  awk -F / '{ floor = $1 "/" $2; line[floor] = /\.h$/ ? $0 " " line[floor] : line[floor] " " $0 }
    END { for (floor in line) print length(line[floor]), line[floor] }' |
    sort -rn | cut -d ' ' -f 2- | sed 's/ *$//'
}

if [[ $2 = coroutines ]]; then
  checks='-*,cppcoreguidelines-avoid-*-coroutine*'
  groups=$(grep -rlE '\bco_(await|return)\b' src tools tests --include='*.cpp' --include='*.h' | sort | by_floor)
  export rules=$checks
else
  groups=$(find src server tests tools -name '*.cpp')
  export rules=$(find .clang-tidy src server tests tools -name '*.h' -o -name .clang-tidy | sort | xargs cat | sha256sum)
fi

mark_of() { echo "$kept/$({ echo "$rules"; cat "$1"; } | sha256sum | cut -c 1-24)"; }

# Reads the files as one, with the compiler's options for the last.
look_at() {
  local file included=()
  for file in "${@:1:$#-1}"; do included+=("--extra-arg=-include$PWD/$file"); done
  clang-tidy-19 --quiet -p "$build" --checks="$checks" "${included[@]}" "${!#}" \
    2> >(grep -v 'warnings\? generated\.$' >&2) || return
  for file; do touch "$(mark_of "$file")"; done
}

# Most of a look goes into the headers that files share, so they are read together. If that finds
# something, which may be just a name that two of them use, each half is tried by itself.
check() {
  local file files=() status=0
  for file; do [[ -e $(mark_of "$file") ]] || files+=("$file"); done
  case ${#files[@]} in
    0) return ;;
    1) look_at "${files[0]}"; return ;;
  esac
  look_at "${files[@]}" &>/dev/null && return
  local half=$((${#files[@]} / 2))
  check "${files[@]:0:half}" || status=1
  check "${files[@]:half}" || status=1
  return $status
}
export -f mark_of look_at check

xargs -P "$(nproc)" -L 1 bash -c 'check "$@"' check <<<"$groups"
