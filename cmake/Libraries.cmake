# Everything here comes from the packages in tools/packages.txt.
find_package(SDL2 CONFIG REQUIRED)
find_package(OpenGL REQUIRED COMPONENTS OpenGL)
find_package(Freetype REQUIRED)
find_package(PNG REQUIRED)
find_package(ZLIB REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(nlohmann_json CONFIG REQUIRED)
find_package(GTest CONFIG REQUIRED)
find_package(PkgConfig REQUIRED)
pkg_check_modules(media REQUIRED IMPORTED_TARGET openal vorbisfile bullet libturbojpeg tinygltf)
pkg_check_modules(nettle REQUIRED IMPORTED_TARGET nettle)
pkg_check_modules(imgui REQUIRED IMPORTED_TARGET imgui)
pkg_check_modules(enet REQUIRED IMPORTED_TARGET libenet)
pkg_check_modules(httplib REQUIRED IMPORTED_TARGET cpp-httplib)

# Only the engine's sources include these.
add_library(third_party INTERFACE)
target_link_libraries(third_party INTERFACE SDL2::SDL2 OpenGL::OpenGL Freetype::Freetype PNG::PNG ZLIB::ZLIB CURL::libcurl
                      PkgConfig::media PkgConfig::nettle)
