#include "engine/program.h"

#include <numeric>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/gl.h"

namespace engine {

const char* Program::defaultVertex = R"(
attribute vec2 a_position; attribute vec2 a_uv; attribute vec4 a_color; attribute float a_texture;
uniform mat4 u_matrix; varying vec2 v_uv; varying mediump vec4 v_color; varying float v_texture;
void main() { gl_Position = u_matrix * vec4(a_position, 0.0, 1.0); v_uv = a_uv; v_color = a_color; v_texture = a_texture; })";

namespace {

// Coordinates in large textures need more than the ten bits of mediump.
const char* inputs = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
precision highp sampler2D;  // software renderers lose time when they shorten each colour
#else
precision mediump float;
#endif
varying vec2 v_uv; varying mediump vec4 v_color; varying float v_texture;
)";

std::string MultiTextureShader() {
    std::string text =
        base::Format("uniform sampler2D u_textures[%d]; vec4 Texel() {\n", Program::maximumTextures);
    for (int i = 0; i < Program::maximumTextures - 1; ++i)
        text += base::Format("if (v_texture < %d.5) return texture2D(u_textures[%d], v_uv);\n", i, i);
    return text + base::Format("return texture2D(u_textures[%d], v_uv); }\n", Program::maximumTextures - 1);
}

}  // namespace

Program::Program(const std::string& shade) : vertex_(defaultVertex) {
    const std::string one =
        std::string(inputs) +
        "uniform sampler2D u_texture; vec4 Texel() { return texture2D(u_texture, v_uv); }\n";
    const std::string rest = "; " + shade + " gl_FragColor = c; }",
                      tinted = "void main() { vec4 c = Texel() * v_color" + rest;
    fragment_ = one + tinted;
    many_ = std::make_unique<Program>(vertex_, inputs + MultiTextureShader() + tinted);
    plain_ = std::make_unique<Program>(vertex_, one + "void main() { vec4 c = Texel()" + rest);
}

int Program::textureLimit = 0;

int Program::TextureLimit() const {
    if (!many_) return 1;
    if (!textureLimit) textureLimit = DrawsInSoftware() ? 1 : maximumTextures;
    return textureLimit;
}

Program& Program::Default() {
    static auto* program = new Program("");
    return *program;
}

Program& Program::Grey() {
    static auto* program = new Program("c.rgb = vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114)));");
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
    glBindAttribLocation(id_, 3, "a_texture");
    glLinkProgram(id_);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int good = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &good);
    if (!good) throw std::runtime_error("a shader program can't be linked");
    matrix_ = glGetUniformLocation(id_, "u_matrix");
    if (int textures = glGetUniformLocation(id_, "u_textures"); textures >= 0) {
        int units[maximumTextures];
        std::iota(std::begin(units), std::end(units), 0);
        glUseProgram(id_);
        glUniform1iv(textures, maximumTextures, units);
    }
}

void Program::Use(const float matrix[16], size_t textures, bool tints) {
    if (textures > 1) return many_->Use(matrix, 1, true);
    // On a GPU, changing the program costs more than it saves.
    if (!tints && plain_ && DrawsInSoftware()) return plain_->Use(matrix, 1, true);
    if (!broken_ && (!id_ || generation_ != ContextGeneration())) {
        try {
            Build();
        } catch (const std::exception& error) {
            if (this == &Default()) throw;
            broken_ = true;
            printFlaw("%s", error.what());
        }
    }
    if (broken_) return Default().Use(matrix, 1, true);
    glUseProgram(id_);
    glUniformMatrix4fv(matrix_, 1, GL_FALSE, matrix);
}

Program& FindProgram(const std::string& name, const std::string& vertexFile,
                     const std::string& fragmentFile) {
    static auto* programs = new std::map<std::string, std::unique_ptr<Program>>;
    std::unique_ptr<Program>& program = (*programs)[name];
    if (!program) {
        auto read = [](const std::string& file) {
            auto text = base::TheFiles().Read(file);
            if (!text) throw std::runtime_error("there is no shader " + file);
            return *text;
        };
        program = std::make_unique<Program>(vertexFile.empty() ? Program::defaultVertex : read(vertexFile),
                                            read(fragmentFile));
    }
    return *program;
}

}  // namespace engine
