#!/bin/bash
# draw.sh PROGRAM DATA_FOLDER OUTPUT_FOLDER: shares the pictures out among a process for each core.
set -euo pipefail
export LP_NUM_THREADS=0  # the software renderer shall start no threads of its own

shares=$(nproc)
jobs=()
for ((share = 0; share < shares; share++)); do
  "$@" "$share" "$shares" 2> >(grep -E '^(warning|error|draw_pictures): ' >&2) &
  jobs+=($!)
done
for job in "${jobs[@]}"; do wait "$job"; done
