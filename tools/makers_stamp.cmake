# cmake -P makers_stamp.cmake INTO.cpp FILE...: makes a checksum of the packer's own code part of it.
math(EXPR last "${CMAKE_ARGC} - 1")
foreach(i RANGE 4 ${last})
  file(SHA256 "${CMAKE_ARGV${i}}" sum)
  string(APPEND sums "${sum}")
endforeach()
string(SHA256 sums "${sums}")
file(WRITE "${CMAKE_ARGV3}"
     "namespace pack {\nextern const char kMakers[];\nconst char kMakers[] = \"${sums}\";\n}\n")
