/*
 * Turns GLSL source into a linked program. The constructor compiles both stages with the same
 * `first`, attaches them and links them. If compiling or linking fails, the exception carries
 * `first` and the driver's log, so the message shows which variant of a shader failed.
 */
#include "engine/render/gl.h"
#include <stdexcept>

namespace Engine::Gl {

static GLuint compile(GLenum kind, const std::string& first, const std::string& source) {
    // GLSL ES accepts `#version` only at the very start, so `first` follows it.
    const std::string precision = kind == GL_VERTEX_SHADER ? "highp" : "mediump",
                      whole = "#version 300 es\nprecision " + precision + " float;\nprecision highp int;\n" + first + source;
    const char* text = whole.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint ok = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (ok) return shader;
    // Starts empty, so the message stays valid text if the driver writes no log.
    char log[2000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw std::runtime_error("A shader can't be compiled: " + first + log);
}

Program::Program(const std::string& first, const std::string& vertex, const std::string& fragment) : _id(glCreateProgram()) {
    for (const GLuint shader : {compile(GL_VERTEX_SHADER, first, vertex), compile(GL_FRAGMENT_SHADER, first, fragment)}) {
        glAttachShader(_id, shader);
        glDeleteShader(shader); // deleted together with the program
    }
    glLinkProgram(_id);
    GLint ok = 0;
    glGetProgramiv(_id, GL_LINK_STATUS, &ok);
    if (ok) return;
    char log[2000] = "";
    glGetProgramInfoLog(_id, sizeof log, nullptr, log);
    throw std::runtime_error("The shaders can't be linked: " + first + log);
}
}
