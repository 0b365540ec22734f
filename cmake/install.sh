# Sourced by the commands at the root.

# A service or a bare container may have none, and the game keeps its files there.
export HOME=${HOME:-~}

# How much is built or tested at once. A compiler takes up to 1.8 GB.
processors=$(nproc)
compilers=$(awk '/^MemTotal/ { print int($2 / 1800000) }' /proc/meminfo)
export BUILD_JOBS=${BUILD_JOBS:-$((compilers < 1 ? 1 : compilers < processors ? compilers : processors))}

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
    libfluidsynth-dev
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
    libwebp-dev
    libxml2-dev
    lld
    musescore-general-soundfont-small
    ninja-build
    nlohmann-json3-dev
    pkg-config
    protobuf-compiler
    xauth
    xvfb
    zlib1g-dev
"

is_installed() {
    dpkg-query -W -f '${Status}' "$1" 2>/dev/null | grep -q 'install ok installed'
}

# FluidSynth needs one of these, and each would remove the other's library, which music programs use.
if is_installed libjack0; then packages+=" libjack-dev"; else packages+=" libjack-jackd2-dev"; fi

# Runs apt-get as root. A computer that was just started installs updates by itself: then this waits for their end.
run_apt() {
    local as_root=() errors
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    until errors=$("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive LC_ALL=C apt-get "$@" 2>&1 >&3); do
        if [[ $errors != *"Could not get lock"* ]]; then
            echo "$errors" >&2
            return 1
        fi
        echo "Waiting until the computer has installed something else" >&2
        sleep 5
    done
} 3>&1

# Installs the Debian packages that are missing, and says what that takes. Arguments name further ones.
install_missing() {
    local missing=() package
    for package in $packages "$@"; do
        is_installed "$package" || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return

    if [ "$(id -u)" -ne 0 ] && ! command -v sudo >/dev/null; then
        echo "Please install as root: ${missing[*]}" >&2
        exit 1
    fi
    echo "Installing ${missing[*]}, and what they need" >&2
    run_apt update -qq
    run_apt install --print-uris -y --no-install-recommends "${missing[@]}" | grep -E 'newly installed|^Need|^After' >&2
    run_apt install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# Ends with a word, and some advice, when nothing can be written into a folder: expect_writable FOLDER ADVICE
expect_writable() {
    mkdir -p "$1" 2>/dev/null && [ -w "$1" ] && return
    echo "Nothing can be written into $1. $2" >&2
    exit 1
}

# build PRESET [TARGET...]
build() {
    local preset=$1
    shift
    expect_writable "$PWD/build/$preset" "A clone of your own can be built."
    cmake --preset "$preset" >/dev/null
    CMAKE_BUILD_PARALLEL_LEVEL=$BUILD_JOBS cmake --build --preset "$preset" ${@:+--target "$@"}
}
