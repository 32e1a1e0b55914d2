// Shader programs. All take the same vertices: a_position, a_uv, a_color; a picture in u_texture; u_matrix.
#pragma once
#include <map>
#include <memory>
#include <string>

namespace engine {

class Program {
  public:
    Program(std::string vertex, std::string fragment) : vertex_(std::move(vertex)), fragment_(std::move(fragment)) {}
    ~Program();

    // Values of the program's own uniforms, sent whenever it is used.
    void Set(const std::string& name, float x) { values_[name] = {x, 0, 0, 0, 1}; }
    void Set(const std::string& name, float x, float y, float z, float w) { values_[name] = {x, y, z, w, 4}; }

    void Use(const float matrix[16]);  // for the renderer; throws with the compiler's words

    static const char* defaultVertex;
    static Program& Default();  // picture times colour
    static Program& Grey();

  private:
    struct Value {
        float x, y, z, w;
        int count;
    };
    void Build();
    std::string vertex_, fragment_;
    std::map<std::string, Value> values_;
    unsigned id_ = 0, generation_ = 0;
    int matrix_ = -1;
};

// Built once from files and kept by name for the whole run ("shader/overlay.vsh", "shader/overlay.fsh").
Program& FindProgram(const std::string& name, const std::string& vertexFile, const std::string& fragmentFile);

}  // namespace engine
