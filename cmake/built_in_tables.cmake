# Writes the files of content/tables and content/texts into one source file of the module "generated".
set(built_in ${CMAKE_BINARY_DIR}/generated/built_in_tables.cpp)
set(source "#include \"generated/meta/built_in_tables.h\"\n\nnamespace Generated::Meta {\n\n")
foreach(folder tables/standard tables/partner tables/view texts)
    file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/${folder}/*)
    get_filename_component(group ${folder} NAME)
    set(${group}_rows "")
    foreach(file ${files})
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
        get_filename_component(name ${file} NAME_WE)
        file(READ ${file} text)
        string(APPEND source "static constexpr std::string_view ${group}_${name} = R\"~~~(${text})~~~\";\n")
        string(APPEND ${group}_rows "    if (key == \"${name}\") return ${group}_${name};\n")
    endforeach()
endforeach()
string(APPEND source "
static std::string_view standard([[maybe_unused]] std::string_view key) {\n${standard_rows}${view_rows}    return {};\n}

static std::string_view partners([[maybe_unused]] std::string_view key) {\n${partner_rows}    return {};\n}

std::string_view BuiltInTable(std::string_view key, bool partner) {
    const auto own = partner ? partners(key) : std::string_view();
    return own.empty() ? standard(key) : own;
}

std::string_view BuiltInTexts([[maybe_unused]] std::string_view key) {\n${texts_rows}    return {};\n}

}\n")
file(CONFIGURE OUTPUT ${built_in} CONTENT "${source}" @ONLY)
