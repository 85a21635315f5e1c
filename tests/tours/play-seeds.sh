#!/usr/bin/env bash
# play-seeds.sh BUILD FIRST LAST [JOBS]: random play with these seeds. Fails if one of them does.
set -euo pipefail
tours=$(dirname "$0") build=$1 logs=$(mktemp -d -t play-XXXXXX)
export tours build logs LP_NUM_THREADS=1  # the seeds use the cores already

play() {
  local files=(play play-server play-signed-in play-astray) hands=("--size 400x800" --mouse)
  local command=("$build/tests/tour" "$tours/${files[$1 / 2 % 4]}.yaml" --seed "$1" ${hands[$1 % 2]})
  timeout 600 "${command[@]}" >"$logs/$1.screens" 2>"$logs/$1.log" && return
  echo "FAILED ($?):$(printf ' %q' "${command[@]}"); $logs/$1.log ends: $(tail -n 1 "$logs/$1.log")"
  return 1
}
export -f play

status=0
seq "$2" "$3" | xargs -P "${4:-4}" -n 1 bash -c 'play "$1"' - || status=1
cat "$logs"/*.screens |
  awk '{ hit = $1 == "reached"; $1 = ""; seeds[$0] += hit } END { for (s in seeds) print seeds[s] s }' |
  sort -n
[[ $status = 1 ]] || rm -r "$logs"
exit $status
