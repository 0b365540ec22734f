# Sourced by the commands at the root.

# A service or a bare container may have none, and the game keeps its files there.
export HOME=${HOME:-~}

# How much is built or tested at once. A compiler takes up to 1.8 GB.
processors=$(nproc)
compilers=$(awk '/^MemTotal/ { print int($2 / 1800000) }' /proc/meminfo)
export BUILD_JOBS=${BUILD_JOBS:-$((compilers < 1 ? 1 : compilers < processors ? compilers : processors))}

# What is in the game and its content, which has a page with the notices of all these.
parts=$(grep -v '^#' "$(dirname "${BASH_SOURCE[0]}")/../content/downloads/pages/notices.packages")

# What else it is built with.
packages="
    $parts
    ca-certificates
    ccache
    cmake
    g++
    libbenchmark-dev
    libcairo2-dev
    libcpp-httplib-dev
    libegl1
    libfluidsynth-dev
    libgl1
    libgl1-mesa-dri
    libgmock-dev
    libgtest-dev
    libharfbuzz-dev
    libprotobuf-dev
    librsvg2-dev
    libsqlite3-dev
    libssl-dev
    libwebp-dev
    lld
    ninja-build
    pkg-config
    protobuf-compiler
    xauth
    xvfb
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

# Tells the tenths of an installation as apt-get gets on: each package is fetched, unpacked and set up. Then comes
# dpkg's first error. Ctrl-C doesn't stop apt-get once it unpacks, so this goes on as well.
tell_progress() {
    trap "" INT
    local line reason="" steps=0 finished=0 tenth=1
    while read -r line; do
        if [[ $line =~ ^([0-9]+)" upgraded, "([0-9]+)" newly installed" ]]; then
            steps=$((3 * (BASH_REMATCH[1] + BASH_REMATCH[2])))
        elif [[ $line =~ ^("Get:"|"Unpacking "|"Setting up ") ]]; then
            for ((++finished; tenth <= 10 && tenth * steps <= 10 * finished; ++tenth)); do printf '%d0 %% ' "$tenth"; done
        elif [[ $line == "dpkg: error"* && ! $reason ]]; then
            read -r reason
            reason="$line $reason"
        fi
    done >&2
    # apt-get gives dpkg a terminal, where a line ends with \r\n.
    echo "${reason//$'\r'}" >&2
}

# Installs the Debian packages that are missing, and says what that takes. Arguments name further ones. Who can't install
# gets the command for somebody who can, and so does who would lose another package by it.
install_missing() {
    local missing=() package
    for package in $packages "$@"; do
        is_installed "$package" || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return

    local install=(install --no-install-recommends "${missing[@]}")
    echo "Installing what the game is built with. This takes a few minutes, and then the build some more." >&2
    if ! { { [ "$(id -u)" -eq 0 ] || command -v sudo >/dev/null; } && run_apt update -qq &&
        run_apt "${install[@]}" -y --no-remove --print-uris |
        sed -n '/REMOVED/{p;n;p}; /newly installed/p; /^Need/p; /^After/p' >&2 &&
        run_apt "${install[@]}" -y --no-remove | tell_progress; }; then
        echo "That doesn't work here. Please have somebody run this as root: apt-get update; apt-get ${install[*]}" >&2
        exit 1
    fi
    # Where sudo has a terminal of its own, Ctrl-C stops apt-get alone, which then says that all is well.
    is_installed "${missing[-1]}" || exit 130
}

# Ends with a word, and some advice, when nothing can be written into a folder: expect_writable FOLDER ADVICE
expect_writable() {
    mkdir -p "$1" 2>/dev/null && [ -w "$1" ] && return
    echo "Nothing can be written into $1. $2" >&2
    exit 1
}

# build PRESET [TARGET...]: one at a time, since two would spoil each other's files.
build() {
    local preset=$1
    shift
    expect_writable "$PWD/build/$preset" "A clone of your own can be built."
    (
        flock --nonblock 9 || echo "Waiting for another build in this folder" >&2
        flock 9
        cmake --preset "$preset" >/dev/null
        CMAKE_BUILD_PARALLEL_LEVEL=$BUILD_JOBS cmake --build --preset "$preset" ${@:+--target "$@"}
    ) 9>"build/$preset/.lock"
}
