#pragma once
// Helpers for OpenGL ES 3. Objects that live as long as the painter aren't freed here, because the context frees them.
#include "engine/core/maths.h"
#include <GLES3/gl3.h>
#include <string>

namespace Engine::Gl {

/// A vertex and a fragment shader. The fragment shader uses `mediump` by default. `first` is inserted at the beginning of both shaders.
class Program {
public:
    Program(const std::string& first, const std::string& vertex, const std::string& fragment);
    void Use() const { glUseProgram(_id); }
    /// The location of a uniform. If the shader doesn't use it, -1, which OpenGL ignores.
    GLint At(const char* uniform) const { return glGetUniformLocation(_id, uniform); }

private:
    GLuint _id;
};

/// Disables the stencil test and resets its settings. Older phones compile a shader again for each combination of settings, even while the test is
/// disabled.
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
