# Sourced by ./analyze, ./test and ./benchmark: installs what the machine lacks, then builds. Expects $root, the
# project's folder.
set -euo pipefail

packages="g++ cmake ninja-build ccache pkg-config
    libleptonica-dev zlib1g-dev libicu-dev libfreetype-dev fonts-liberation libgtest-dev libbenchmark-dev
    libtesseract-dev tesseract-ocr-eng"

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

# build [TARGET]: quiet unless there is something to tell. In a folder of somebody else's, what stands there has to do.
build() (
    [ -w "$root" ] || exit 0
    install_missing_packages
    cd "$root"
    log=$(mktemp)
    trap 'rm -f "$log"' EXIT
    # Only the first file compiled is told of, and all that was said when it fails.
    { [ -f build/release/build.ninja ] || cmake --preset release; } >"$log" 2>&1 &&
        cmake --build --preset release --target "${1:-all}" 2>&1 | tee "$log" |
        sed -nu '0,/\] Building/ s/.*\] Building.*/Building .../p' >&2 || { cat "$log" >&2; exit 1; }
)
