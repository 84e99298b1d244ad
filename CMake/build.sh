# Sourced by ./analyze, ./test and ./benchmark: installs what the machine lacks, then builds. Expects $root, the
# project's folder.
set -euo pipefail

packages="g++ cmake ninja-build pkg-config
    libleptonica-dev libjpeg62-turbo-dev libdeflate-dev libicu-dev libfreetype-dev fonts-liberation libgtest-dev libbenchmark-dev
    libtesseract-dev tesseract-ocr-eng nlohmann-json3-dev"

install_missing_packages() {
    local installed missing=() package
    installed=$(dpkg-query -W -f ' ${Package}=${db:Status-Status} ' $packages 2>/dev/null) || true
    for package in $packages; do
        [[ $installed == *" $package=installed "* ]] || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing Debian packages: ${missing[*]}" >&2
    local as_root=()
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq >/dev/null
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# Tells of a build from the output of ninja: nothing when there is nothing to compile, and on a terminal how far it is.
show_progress() {
    local line isTold=
    while IFS= read -r line; do
        [[ $line =~ ^\[([0-9]+)/([0-9]+)\]\ Building ]] || continue
        if [ -t 2 ]; then
            printf '\rBuilding ... %d of %d' "${BASH_REMATCH[@]:1}" >&2
        elif [ -z "$isTold" ]; then
            echo "Building ..." >&2
        fi
        isTold=yes
    done
    if [ -t 2 ] && [ -n "$isTold" ]; then
        echo >&2
    fi
}

# build [TARGET]: quiet unless there is something to tell. In a folder of somebody else's, what stands there has to do.
build() (
    [ -w "$root" ] || exit 0
    install_missing_packages
    cd "$root"
    log=$(mktemp)
    trap 'rm -f "$log"' EXIT
    # All that was said is told when it fails.
    { [ -f build/release/build.ninja ] || cmake --preset release; } >"$log" 2>&1 &&
        cmake --build --preset release --target "${1:-all}" 2>&1 | tee "$log" | show_progress ||
        { cat "$log" >&2; exit 1; }
)
