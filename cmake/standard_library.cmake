# What nearly every file includes is read once, not a thousand times. ccache stays as good as before: the headers lie
# outside the project and are read from standard input in the root folder, so that the result is the same in every clone.

# optimise(velmor_engine -O1) optimises one target in a preset that doesn't optimise.
function(optimise target level)
  if(CMAKE_CXX_FLAGS MATCHES "-O0")
    target_compile_options(${target} PRIVATE ${level})
    set_target_properties(${target} PROPERTIES OPTIMISED -optimised)
  endif()
endfunction()

# Headers that an upgrade of the system brings are older than the last build, so it is the list of packages that tells of
# them. The compiler puts its result in the old one's place once it is whole.
function(_velmor_precompile name)
  set(result ${CMAKE_BINARY_DIR}/${name}.pch)
  separate_arguments(flags NATIVE_COMMAND "${CMAKE_CXX_FLAGS}")
  add_custom_command(
    OUTPUT ${result}
    COMMAND ${CMAKE_CXX_COMPILER} ${flags} ${ARGN} -std=c++${CMAKE_CXX_STANDARD} ${warnings} -x c++-header -
            -Xclang -fno-pch-timestamp -fpch-instantiate-templates -MD -MF ${result}.d -MT ${result} -o ${result}
            < ${CMAKE_SOURCE_DIR}/cmake/standard_library.h
    COMMAND sha1sum < ${result} > ${result}.sum
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/standard_library.h /var/lib/dpkg/status
    DEPFILE ${result}.d
    WORKING_DIRECTORY /
    VERBATIM)
  add_custom_target(${name} DEPENDS ${result})
  add_dependencies(velmor_options ${name})
endfunction()

_velmor_precompile(standard_library)
if(CMAKE_CXX_FLAGS MATCHES "-O0")
  _velmor_precompile(standard_library-optimised -O1)
endif()
target_compile_options(velmor_options INTERFACE
  "SHELL:-include-pch \"${CMAKE_BINARY_DIR}/standard_library$<TARGET_PROPERTY:OPTIMISED>.pch\"")
