// Sparks, dust and glitter from a small JSON text ("particles/treasure.plist" is res/particles/treasure.json):
//
//     {"picture": "art/glow.png", "rate": 30, "seconds": 1,      // particles a second; without "seconds" it never ends
//      "life": [0.5, 1], "area": [20, 4],                        // random between two values; size of the area around the node
//      "direction": [60, 120], "speed": [40, 80], "gravity": [0, -60], "spin": [-90, 90],   // degrees, 90 is up
//      "size": [[10, 16], [0, 2]], "colors": ["#ffe08aff", "#ff400000"],                    // at birth and at the end
//      "blend": "add"}
//
// A ".plist" that was written by a particle tool (particlelist.h) takes precedence over the JSON file.
#pragma once
#include "engine/node.h"
#include "engine/picture.h"
#include "engine/renderer.h"

namespace engine {

struct ParticleStyle {
    struct Range {
        float from = 0, to = 0;
    };
    std::string picture;
    float rate = 10, seconds = -1;
    Range life{1, 1}, direction{0, 360}, speed, spin, firstSize{8, 8}, lastSize{8, 8};
    Size area;
    Vec2 gravity;
    Color firstColor, lastColor;
    Blend blend = Blend::Normal;
    PicturePtr own;  // a picture from inside the file, used instead of a named one

    // Throws with file and field.
    static ParticleStyle Read(const std::string& text, const std::string& file);
    void CheckParticleCount() const;  // throws when there would be too many particles
};

// Shows particles, and starts by itself. With a missing file it shows nothing and is never active.
class Particles : public Node {
  public:
    Particles();  // emits nothing
    explicit Particles(const std::string& file);
    explicit Particles(ParticleStyle style);
    ~Particles() override;

    void Start();  // restarts from the beginning
    void Stop();  // emits no new particles; existing ones live on
    bool IsActive() const { return emits_ || !particles_.empty(); }
    size_t Count() const { return particles_.size(); }
    void Draw(Renderer& renderer) override;

  protected:
    void Entered() override;
    void Exited() override;
    NodePtr MakeEmptyCopy() const override { return New<Particles>(style_); }

  private:
    struct Particle {
        Vec2 place, speed;
        float age, life, turn, spin, firstSize, lastSize;
    };
    void Advance(float seconds);
    void Add();

    ParticleStyle style_;
    PicturePtr picture_;
    std::vector<Particle> particles_;
    float age_ = 0, due_ = 0;
    bool emits_ = true;
    uint64_t work_ = 0;
};

}  // namespace engine
