// Shader programs. All take the same vertices: a_position, a_uv, a_color, a_texture; a
// picture in u_texture; u_matrix.
#pragma once
#include <memory>
#include <string>

namespace engine {

class Program {
  public:
    static constexpr int maximumTextures = 8;

    Program(std::string vertex, std::string fragment)
        : vertex_(std::move(vertex)), fragment_(std::move(fragment)) {}
    // A program that only changes `c`, the colour of the pixel, with the GLSL statements in `shade`. It can
    // draw up to eight textures in one call, so that screens of texts and pictures need few calls.
    explicit Program(const std::string& shade);
    ~Program();

    // The next three members are for the renderer.
    static int textureLimit;  // textures in one call; 0: as many as the renderer draws fast
    int TextureLimit() const;
    // Makes this program the current one. `tints` is true when some vertex isn't white. A program that
    // doesn't compile is logged once and replaced by the default.
    void Use(const float matrix[16], size_t textures, bool tints);

    static const char* defaultVertex;
    static Program& Default();  // the picture's colour times the vertex's colour
    static Program& Grey();

  private:
    void Build();
    std::string vertex_, fragment_;
    unsigned id_ = 0, generation_ = 0;
    int matrix_ = -1;
    bool broken_ = false;
    std::unique_ptr<Program> many_;  // used instead of this one for several textures
    std::unique_ptr<Program> plain_;  // used instead of this one when no vertex is tinted
};

// Returns a program that is built once from files, and kept by name for the whole run
// ("shader/overlay.vsh", "shader/overlay.fsh").
Program& FindProgram(const std::string& name, const std::string& vertexFile, const std::string& fragmentFile);

}  // namespace engine
