#!/usr/bin/env bash
# Runs the server's own program: it says where it listens, and a second one keeps off its folder.
#
#   program.sh PROGRAM
set -euo pipefail

data=$(mktemp -d)
trap 'kill $server 2>/dev/null || true; rm -rf "$data"' EXIT
fail() { echo "Failed: $*"; exit 1; }

exec 3< <(exec "$1" --data "$data" --port 0)
server=$!
read -r -t 60 -u 3 ready || fail "it did not start"
grep -qF "${ready#Listening on }" "$data/deployment.json" || fail "its address is not in the deployment"

before=$(cat "$data/deployment.json")
said=$(timeout 60 "$1" --data "$data/." --port 0 2>&1) && fail "a second one started"
[[ $said == *"another server uses"* ]] || fail "a second one said: $said"
[ "$before" = "$(cat "$data/deployment.json")" ] || fail "a second one changed the deployment"
