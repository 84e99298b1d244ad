# Fails at the first #include "..." of FILES that reaches outside FOLDER and the folders in USES. Tests may also include
# the page builder of Toolset/Test. Headers in another folder's Src/ are its own business.
cmake_minimum_required(VERSION 3.25)

foreach(file ${FILES})
    file(STRINGS ${file} lines REGEX "^ *# *include *\"")
    foreach(line ${lines})
        string(REGEX REPLACE "^[^\"]*\"([^\"]*)\".*" "\\1" included "${line}")
        string(REGEX REPLACE "/[^/]*$" "" from "${included}")
        set(allowed ${USES})
        if(file MATCHES "/Test/")
            list(APPEND allowed Toolset/Test)
        endif()
        if(NOT from IN_LIST allowed AND NOT "${from}/" MATCHES "^${FOLDER}/")
            string(REPLACE ";" ", " allowed "${allowed}")
            message(FATAL_ERROR "${file} includes \"${included}\", but ${FOLDER} may only use: ${allowed}")
        endif()
    endforeach()
endforeach()
