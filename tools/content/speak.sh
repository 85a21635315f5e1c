#!/bin/bash
# speak.sh NAMES FOLDER: makes the sound files in FOLDER that the lines of NAMES list, each with the
# numbered pinyin to speak behind a tab.
set -euo pipefail
export folder=$2

speak() {
  IFS=$'\t' read -r file pinyin <<<"$1"
  mkdir -p "$(dirname "$folder/$file")"
  espeak-ng -v cmn-latn-pinyin -s 130 --stdout "$pinyin" | lame --quiet -m m -b 40 - "$folder/$file" ||
    { echo "speak.sh: can't make $folder/$file" >&2; return 1; }
}
export -f speak

xargs -P 4 -d '\n' -I {} bash -o pipefail -c 'speak "$1"' speak {} <"$1"
