#!/bin/bash
# speak.sh NAMES FOLDER: a sound file in FOLDER for each line of NAMES, which holds the file's name, the
# numbered pinyin and the file's metadata, separated by tabs.
set -euo pipefail
export folder=$2

speak() {
  IFS=$'\t' read -r name pinyin metadata <<<"$1"
  espeak-ng -v cmn-latn-pinyin -s 130 --stdout "$pinyin" | lame --quiet -m m -b 40 - "$folder/$name.mp3"
  echo "$metadata" >"$folder/${name}_metadata.txt"
}
export -f speak

xargs -P 4 -d '\n' -I {} bash -c 'speak "$1"' speak {} <"$1"
