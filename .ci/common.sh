# Sourced by ./play, ./check and .ci/run: what they share.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_GENERATE_ASPNET_CERTIFICATE=false
# No helpers that stay behind.
export MSBUILDDISABLENODEREUSE=1
# Some accounts have no home, and the tools need one.
[ -w "${HOME:-/nowhere}" ] || export HOME="${TMPDIR:-/tmp}/kelvara-home-$(id -u)"
mkdir -p "$HOME"

GRAPHICS_PACKAGES="libegl1 libgl1 libgl1-mesa-dri libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2 libxss1 libxkbcommon0 libasound2"
SCREEN_PACKAGES="xvfb xauth"

say() { printf '%s\n' "$*" >&2; }

need_dotnet() {
    if command -v dotnet >/dev/null && dotnet --list-sdks | grep -q '^1[0-9]\.'; then return; fi
    say "The .NET 10 SDK is missing. Get it from https://dotnet.microsoft.com/download, then try again."
    exit 1
}

# Installs the named Debian packages that are missing, after saying so. Fails when that is not possible.
install_packages() {
    command -v dpkg-query >/dev/null || return 0      # another system: it has its own names for them
    local missing=() p sudo=()
    for p in "$@"; do
        dpkg-query -W -f '${Status}' "$p" 2>/dev/null | grep -q 'ok installed' || missing+=("$p")
    done
    [ ${#missing[@]} -gt 0 ] || return 0
    if [ "$(id -u)" -ne 0 ]; then
        if command -v sudo >/dev/null && { [ -t 0 ] || sudo -n true 2>/dev/null; }; then
            sudo=(sudo)
        else
            say "These system libraries are missing: ${missing[*]}"
            say "Install them as root: apt-get install -y --no-install-recommends ${missing[*]}"
            return 1
        fi
    fi
    say "Installing missing system libraries: ${missing[*]}"
    local install=(env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}")
    "${sudo[@]}" "${install[@]}" >/dev/null 2>&1 && return
    "${sudo[@]}" apt-get update -qq && "${sudo[@]}" "${install[@]}" >/dev/null && return
    say "They could not be installed: is there a network?"
    return 1
}
