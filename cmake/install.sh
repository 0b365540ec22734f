# Sourced by the commands at the root.

# What the game is built with.
packages="
    ca-certificates
    ccache
    cmake
    fonts-dejavu-core
    fonts-league-spartan
    fonts-manrope
    g++
    libbenchmark-dev
    libcairo2-dev
    libcpp-httplib-dev
    libcurl4-openssl-dev
    libegl1
    libfmt-dev
    libfreetype-dev
    libgl1
    libgl1-mesa-dri
    libgmock-dev
    libgtest-dev
    libharfbuzz-dev
    libicu-dev
    libogg-dev
    libprotobuf-dev
    libprotozero-dev
    libpugixml-dev
    librsvg2-dev
    libsamplerate0-dev
    libsdl2-dev
    libsdl2-image-dev
    libsndfile1-dev
    libsodium-dev
    libsqlite3-dev
    libssl-dev
    lld
    ninja-build
    nlohmann-json3-dev
    pkg-config
    protobuf-compiler
    xauth
    xvfb
    zlib1g-dev
"

# Installs the Debian packages that are missing, and says which. Arguments name further ones.
install_missing() {
    local missing=() package
    for package in $packages "$@"; do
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
    [ -z "${BUILD_JOBS:-}" ] || export CMAKE_BUILD_PARALLEL_LEVEL=$BUILD_JOBS
    cmake --preset "$preset" >/dev/null
    cmake --build --preset "$preset" ${@:+--target "$@"}
}
