# What keeps building fast: a compiler cache that a checkout in another folder hits too, the fastest linker
# there is, and the standard library's headers parsed once.

find_program(CCACHE ccache)
if(CCACHE)
  set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Gives `target` the common standard headers, and those named behind it, precompiled.
function(precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint>
    <functional> <map> <memory> <mutex> <optional> <span> <string> <string_view> <thread> <type_traits>
    <unordered_map> <utility> <variant> <vector> <fmt/format.h> ${ARGN})
  target_compile_options(${target} PRIVATE $<$<COMPILE_LANGUAGE:CXX>:-fpch-preprocess>)
endfunction()
