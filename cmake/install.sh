# Sourced by the commands at the root: installs the Debian packages that are missing, and says which.
packages="g++ cmake ninja-build ccache pkg-config libsdl2-dev libsdl2-image-dev libsndfile1-dev libsamplerate0-dev
    libpugixml-dev nlohmann-json3-dev libcurl4-openssl-dev libfmt-dev libprotozero-dev zlib1g-dev libsodium-dev
    libicu-dev libcpp-httplib-dev libsqlite3-dev librsvg2-dev libcairo2-dev libfreetype-dev libharfbuzz-dev
    fonts-manrope fonts-league-spartan libgl1-mesa-dri libegl1 libgl1 fonts-dejavu-core ca-certificates libgtest-dev
    libgmock-dev libbenchmark-dev protobuf-compiler libprotobuf-dev"

install_missing() {
    local missing=() package
    for package in $packages; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return

    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || { echo "Please install as root: ${missing[*]}" >&2; exit 1; }
        as_root=(sudo)
    fi
    echo "Installing: ${missing[*]}" >&2
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [TARGET...]
build() {
    local preset=$1
    shift
    cmake --preset "$preset" >/dev/null
    cmake --build --preset "$preset" ${BUILD_JOBS:+--parallel "$BUILD_JOBS"} ${@:+--target "$@"}
}
