set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR})
# Lets the log name the functions of a stack.
set(CMAKE_ENABLE_EXPORTS ON)

# Assertions stay on in both.
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1 -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all")
# Every test is a process, which would otherwise begin by relocating the sanitizers' megabytes of tables.
set(CMAKE_EXE_LINKER_FLAGS_DEBUG -no-pie)

include_directories(${PROJECT_SOURCE_DIR})
# No fused multiply-add: the game's rules round as single precision does.
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -ffp-contract=off -pthread
                    "SHELL:-Xclang -fno-pch-timestamp")
add_link_options(-fuse-ld=mold -pthread)

find_program(CCACHE ccache)
if(CCACHE)
    # Without this it would cache nothing that uses the precompiled headers.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
