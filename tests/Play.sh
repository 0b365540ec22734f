#!/usr/bin/env bash
# Starts two games at once by ./play, and looks whether both play: tests/Play.sh BUILD_FOLDER
set -euo pipefail
preset=$(basename "$1")
root=$(dirname "$0")/..
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

# play NAME: comes to the lobby, with a server that ends with the game.
play() {
    local data=$folder/$1 answer
    answer=$(PRESET=$preset "$root/play" --headless --drive --data "$data" <<<"expect anchorGame1" | tail -n 1)
    [[ $answer == *'"ok":true'* ]] || { echo "./play doesn't come to the lobby: $answer"; return 1; }
    timeout 30 bash -c 'while pgrep -f -- "^[^ ]*brisnel_server .*$1" >/dev/null; do sleep 0.1; done' - "$data" ||
        { echo "The server doesn't end with the game"; return 1; }
}

play one &
play other
wait $!
