# Writes OUTPUT: the files below FOLDER as the table folioport::NAME of path and content.
file(GLOB_RECURSE files RELATIVE ${FOLDER} ${FOLDER}/*)
list(SORT files)
set(rows "")
foreach(file ${files})
    file(READ ${FOLDER}/${file} content)
    string(APPEND rows "    {\"${file}\", R\"xml(${content})xml\"},\n")
endforeach()
file(WRITE ${OUTPUT} "#pragma once\n\n#include <string_view>\n\nnamespace folioport {\n
struct EmbeddedFile {\n    std::string_view path;\n    std::string_view content;\n};\n
inline constexpr EmbeddedFile ${NAME}[] = {\n${rows}};\n\n}  // namespace folioport\n")
