#!/usr/bin/env bash
# Makes a release for each size of screens, and has each come to its first lobby: tests/Release.sh BUILD_FOLDER PACKED_CONTENT
set -euo pipefail
build=$1
content=$2
folder=$(mktemp -d)
trap 'kill "${server_process:-}" 2>/dev/null || true; rm -rf "$folder"' EXIT

exec {output}< <(exec "$build/src/server/brisnel_server" --content "$content/downloads")
server_process=$!
read -r -u "$output" _ _ server

for tier in mdpi hdpi xdpi; do
    cmake --install "$build" --component "$tier" --prefix "$folder/$tier" >/dev/null
    answer=$(cd / && "$folder/$tier/brisnel" --headless --drive --server "$server" --data "$folder/data-$tier" <<<"expect anchorGame1")
    [[ $answer == *'"ok":true'* ]] || { echo "The release for $tier screens doesn't start: $answer"; exit 1; }
done
if cmake --install "$build" --prefix "$folder/none" >/dev/null 2>&1; then
    echo "A release without a size installs nothing, and says that all is well"
    exit 1
fi
