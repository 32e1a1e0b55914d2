#include "engine/program.h"

#include "base/files.h"
#include "base/format.h"
#include "engine/gl.h"

namespace engine {

const char* Program::defaultVertex = R"(
attribute vec2 a_position; attribute vec2 a_uv; attribute vec4 a_color;
uniform mat4 u_matrix; varying vec2 v_uv; varying vec4 v_color;
void main() { gl_Position = u_matrix * vec4(a_position, 0.0, 1.0); v_uv = a_uv; v_color = a_color; })";

Program& Program::Default() {
    static auto* program = new Program(defaultVertex, R"(
precision mediump float; varying vec2 v_uv; varying vec4 v_color; uniform sampler2D u_texture;
void main() { gl_FragColor = texture2D(u_texture, v_uv) * v_color; })");
    return *program;
}

Program& Program::Grey() {
    static auto* program = new Program(defaultVertex, R"(
precision mediump float; varying vec2 v_uv; varying vec4 v_color; uniform sampler2D u_texture;
void main() {
    vec4 c = texture2D(u_texture, v_uv) * v_color;
    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
})");
    return *program;
}

Program::~Program() {
    if (id_ && generation_ == ContextGeneration()) glDeleteProgram(id_);
}

void Program::Build() {
    auto compile = [](unsigned type, const std::string& source) {
        unsigned shader = glCreateShader(type);
        const char* text = source.c_str();
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        int good = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
        if (!good) {
            char log[1024] = {};
            glGetShaderInfoLog(shader, sizeof log, nullptr, log);
            glDeleteShader(shader);
            throw std::runtime_error(base::Format("a shader doesn't compile: %s", log));
        }
        return shader;
    };
    unsigned vertex = compile(GL_VERTEX_SHADER, vertex_), fragment = compile(GL_FRAGMENT_SHADER, fragment_);
    id_ = glCreateProgram();
    generation_ = ContextGeneration();
    glAttachShader(id_, vertex);
    glAttachShader(id_, fragment);
    glBindAttribLocation(id_, 0, "a_position");
    glBindAttribLocation(id_, 1, "a_uv");
    glBindAttribLocation(id_, 2, "a_color");
    glLinkProgram(id_);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int good = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &good);
    if (!good) throw std::runtime_error("a shader program can't be linked");
    matrix_ = glGetUniformLocation(id_, "u_matrix");
}

void Program::Use(const float matrix[16]) {
    if (!id_ || generation_ != ContextGeneration()) Build();
    glUseProgram(id_);
    glUniformMatrix4fv(matrix_, 1, GL_FALSE, matrix);
    for (const auto& [name, value] : values_) {
        int place = glGetUniformLocation(id_, name.c_str());
        if (value.count == 1)
            glUniform1f(place, value.x);
        else
            glUniform4f(place, value.x, value.y, value.z, value.w);
    }
}

Program& FindProgram(const std::string& name, const std::string& vertexFile, const std::string& fragmentFile) {
    static auto* programs = new std::map<std::string, std::unique_ptr<Program>>;
    std::unique_ptr<Program>& program = (*programs)[name];
    if (!program) {
        auto read = [](const std::string& file) {
            auto text = base::TheFiles().Read(file);
            if (!text) throw std::runtime_error("there is no shader " + file);
            return *text;
        };
        program = std::make_unique<Program>(vertexFile.empty() ? Program::defaultVertex : read(vertexFile), read(fragmentFile));
    }
    return *program;
}

}  // namespace engine
