#!/bin/bash
# Runs a slow step of the build once for all worktrees and build folders:
#
#   keep.sh STEP OUTPUT_FOLDER INPUT... -- PROGRAM ARGUMENT...
#
# PROGRAM writes into the folder $OUT; an argument may contain @OUT@ for it. What it made is kept under
# a hash of the program, its inputs (files or folders) and its plain arguments, and linked into
# OUTPUT_FOLDER, which belongs to this step alone. A script is an input like any other. What no build
# has used for a month goes.
set -euo pipefail

step=$1
output=$2
shift 2
inputs=()
while [[ $1 != -- ]]; do
  inputs+=("$1")
  shift
done
shift
program=$(type -P "$1")

# Names count only below an input folder, so that all worktrees share one hash.
fingerprint() {
  sha256sum <"$program"
  local input argument
  for input in "${inputs[@]}"; do
    if [[ -d $input ]]; then
      (cd "$input" && find . -type f -print0 | LC_ALL=C sort -z | xargs -0r sha256sum)
    else
      sha256sum <"$input"
    fi
  done
  for argument in "${@:2}"; do [[ $argument == */* ]] || echo "$argument"; done
}

hash=$(fingerprint "$@" | sha256sum | cut -c 1-24)
cache=${ACUPUNCTURE_VIEWER_CACHE:-$HOME/.cache/acupuncture-viewer}
kept=$cache/$step-$hash

if [[ ! -d $kept ]]; then
  # Whoever holds the lock on the unfinished folder works, the others wait and find the result.
  export OUT=$kept.part
  mkdir -p "$OUT"
  exec {lock}<"$OUT"
  flock "$lock"
  if [[ ! -d $kept ]]; then
    rm -rf "${OUT:?}"/*
    "${@//@OUT@/"$OUT"}"  # the inner quotes keep an "&" in the path as it is
    find "$OUT" -type f -exec chmod a-w {} +
    mv -T "$OUT" "$kept"
  else
    rmdir "$OUT" 2>/dev/null || true
  fi
  exec {lock}<&-
fi

touch "$kept"
find "$cache" -ignore_readdir_race -mindepth 1 -maxdepth 1 -name "$step-*" -mtime +30 -exec rm -rf {} +

rm -rf "$output"
mkdir -p "$(dirname "$output")"
cp -al "$kept" "$output" 2>/dev/null || { rm -rf "$output" && cp -a "$kept" "$output"; }
