# All libraries of the game. ARCHITECTURE.md says why each was chosen, and packages.txt lists their packages.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(JPEG REQUIRED)
find_package(CURL REQUIRED)
find_package(ICU REQUIRED COMPONENTS uc i18n)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(EPOXY REQUIRED IMPORTED_TARGET epoxy egl)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(BULLET REQUIRED IMPORTED_TARGET bullet)
pkg_check_modules(FMT REQUIRED IMPORTED_TARGET fmt)
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)  # only for the build
find_program(FLATC flatc REQUIRED)  # FlatBuffers consists of headers only
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(HARFBUZZ REQUIRED IMPORTED_TARGET harfbuzz)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)
pkg_check_modules(IMGUI REQUIRED imgui)  # not in game_libraries: only developer tools use it

add_library(game_libraries INTERFACE)
target_link_libraries(game_libraries INTERFACE Threads::Threads OpenSSL::SSL OpenSSL::Crypto ZLIB::ZLIB JPEG::JPEG
  CURL::libcurl ICU::uc ICU::i18n PkgConfig::SDL2 PkgConfig::EPOXY PkgConfig::ZIP PkgConfig::BULLET
  PkgConfig::FMT PkgConfig::FREETYPE PkgConfig::HARFBUZZ PkgConfig::SQLITE)
