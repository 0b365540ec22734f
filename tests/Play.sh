#!/usr/bin/env bash
# Starts ./play beside whatever else has the usual port, and looks which server it plays on: tests/Play.sh BUILD_FOLDER PACKED_CONTENT
set -euo pipefail
build=$1
content=$2
root=$(dirname "$0")/..
folder=$(mktemp -d)
trap 'kill "${server_process:-}" 2>/dev/null || true; rm -rf "$folder"' EXIT

# serve PROGRAM: whether that has the usual port now. Somebody who plays here meanwhile may have it.
serve() {
    local output
    exec {output}< <(exec "$1" --port 8080 --content "$content/downloads" 2>/dev/null)
    server_process=$!
    read -r -u "$output" _
}

# expect_server own|other: which one ./play has the game play on.
expect_server() {
    local data=$folder/$1 answer used=other
    answer=$(PRESET=$(basename "$build") "$root/play" --headless --drive --data "$data" <<<"expect anchorGame1" | tail -n 1)
    [[ $answer == *'"ok":true'* ]] || { echo "Beside a server, ./play doesn't come to the lobby: $answer"; exit 1; }
    [ ! -e "$data/server.db" ] || used=own
    [ $used = "$1" ] || { echo "./play takes the $used server, and should take the $1 one"; exit 1; }
    timeout 30 bash -c 'while pgrep -f -- "^[^ ]*brisnel_server .*$1" >/dev/null; do sleep 0.1; done' - "$data" ||
        { echo "The server doesn't end with the game"; exit 1; }
}

cp "$build/src/server/brisnel_server" "$folder"
# One of another build may not know what this game tells it.
if serve "$folder/brisnel_server"; then
    expect_server own
    kill "$server_process"
    wait "$server_process" || true
fi
if serve "$build/src/server/brisnel_server"; then
    expect_server other
fi
