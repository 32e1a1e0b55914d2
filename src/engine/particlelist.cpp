#include "engine/particlelist.h"

#include "base/files.h"
#include "base/format.h"
#include "engine/packedbytes.h"
#include "engine/propertylist.h"

namespace engine {
namespace {

constexpr size_t mostPictureBytes = 64 << 20;

class ParticleList {
  public:
    explicit ParticleList(const std::string& text) : list_(text) {}

    ParticleStyle Read(const std::string& folder) const {
        ParticleStyle style;
        style.life = ReadRange("particleLifespan");
        style.life.from = std::max(0.01f, style.life.from), style.life.to = std::max(0.01f, style.life.to);
        style.rate = Number("maxParticles") / std::max(0.01f, Number("particleLifespan"));
        style.seconds = Number("duration", -1);
        style.direction = ReadRange("angle");
        style.area = {2 * Number("sourcePositionVariancex"), 2 * Number("sourcePositionVariancey")};
        constexpr float circling = 1;
        if (Number("emitterType") == circling) {
            const float speed =
                (Number("minRadius") - Number("maxRadius")) / std::max(0.01f, Number("particleLifespan"));
            style.speed = {speed, speed};
        } else {
            style.speed = ReadRange("speed");
            style.gravity = {Number("gravityx"), Number("gravityy")};
        }
        style.firstSize = ReadRange("startParticleSize"), style.lastSize = ReadRange("finishParticleSize");
        if (Number("finishParticleSize") < 0) style.lastSize = style.firstSize;
        const float turn =
            (Number("rotationEnd") - Number("rotationStart")) / std::max(0.01f, Number("particleLifespan"));
        style.spin = {-turn, -turn};
        style.firstColor = ColorOf("start"), style.lastColor = ColorOf("finish");
        // GL_ONE: the background keeps its brightness, and the particles are added to it.
        constexpr float one = 1;
        if (Number("blendFuncDestination") == one) style.blend = Blend::Add;
        FindPicture(style, folder);
        style.CheckParticleCount();
        return style;
    }

  private:
    float Number(const std::string& key, float otherwise = 0) const {
        const std::vector<float> numbers = NumbersOf(list_.Root(), key.c_str());
        return numbers.empty() ? otherwise : numbers[0];
    }
    ParticleStyle::Range ReadRange(const std::string& key) const {
        const float middle = Number(key), spread = std::abs(Number(key + "Variance"));
        return {middle - spread, middle + spread};
    }
    Color ColorOf(const std::string& when) const {
        const auto share = [&](const char* name) {
            return static_cast<uint8_t>(255 * std::clamp(Number(when + "Color" + name, 1), 0.f, 1.f));
        };
        return {share("Red"), share("Green"), share("Blue"), share("Alpha")};
    }
    void FindPicture(ParticleStyle& style, const std::string& folder) const {
        style.picture = folder + EntryOf(list_.Root(), "textureFileName").text().get();
        const std::string inside = EntryOf(list_.Root(), "textureImageData").text().get();
        if (inside.empty() || base::TheFiles().Exists(style.picture)) return;
        Pixels image = DecodePixels(Decompress(FromBase64(inside), mostPictureBytes));
        const Size size{static_cast<float>(image.width), static_cast<float>(image.height)};
        style.own = std::make_shared<const Picture>(
            Picture{std::make_shared<Texture>(std::move(image)), {0, 0, 1, 1}, size});
    }

    const PropertyList list_;
};

}  // namespace

ParticleStyle ReadParticleList(const std::string& text, const std::string& file) {
    try {
        return ParticleList(text).Read(file.substr(0, file.rfind('/') + 1));
    } catch (const std::exception& error) {
        throw std::runtime_error(base::Format("%s: %s", file, error.what()));
    }
}

}  // namespace engine
