#!/bin/bash
# draw.sh PROGRAM DATA_FOLDER OUTPUT_FOLDER: shares the pictures out among a process for each core.
set -euo pipefail
# The software renderer shall neither start threads of its own nor share files with the others.
export LP_NUM_THREADS=0 MESA_SHADER_CACHE_DISABLE=true

shares=$(nproc)
jobs=()
for ((share = 0; share < shares; share++)); do
  "$@" "$share" "$shares" 2> >(grep -E '^(warning|error|draw_pictures): ' >&2) &
  jobs+=($!)
done
for job in "${jobs[@]}"; do wait "$job"; done
