#pragma once
// Thin helpers over OpenGL ES 3. Everything goes with the context, so nothing here frees what lives as long as the painter.
#include "engine/core/maths.h"
#include <GLES3/gl3.h>
#include <string>

namespace Engine::Gl {

/// A vertex and a fragment shader, which counts in halves unless it says `highp`. `first` are lines put before both.
class Program {
public:
    Program(const std::string& first, const std::string& vertex, const std::string& fragment);
    void Use() const { glUseProgram(_id); }
    /// -1, which setting ignores, when the shader doesn't use it.
    GLint At(const char* uniform) const { return glGetUniformLocation(_id, uniform); }

private:
    GLuint _id;
};

/// Older phones compile looks once more for each value of what is off, too: so it is always the same then.
inline void EndStencil() {
    glDisable(GL_STENCIL_TEST);
    glStencilFunc(GL_ALWAYS, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

inline void Set(GLint at, const Matrix4& value) { glUniformMatrix4fv(at, 1, GL_FALSE, value.M); }
inline void Set(GLint at, Vector3 value) { glUniform3f(at, value.X, value.Y, value.Z); }
inline void Set(GLint at, Vector4 value) { glUniform4f(at, value.X, value.Y, value.Z, value.W); }
inline void Set(GLint at, Colour value) { glUniform4f(at, value.R, value.G, value.B, value.A); }

}
