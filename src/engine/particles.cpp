#include "engine/particles.h"

#include <nlohmann/json.hpp>
#include <random>

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/particlelist.h"

namespace engine {
namespace {

using nlohmann::json;
using Range = ParticleStyle::Range;

float Draw(const Range& range) {  // only for decoration: battles have their own random numbers
    static std::minstd_rand random(1);
    return range.from + (range.to - range.from) * static_cast<float>(random() % 10000) / 9999;
}

Color ReadColor(const std::string& text) {
    if (text.size() != 9 || text[0] != '#') throw std::runtime_error("not a colour like #rrggbbaa: " + text);
    auto value = static_cast<uint32_t>(std::stoul(text.substr(1), nullptr, 16));
    return {static_cast<uint8_t>(value >> 24), static_cast<uint8_t>(value >> 16),
            static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)};
}

uint8_t MixChannel(uint8_t from, uint8_t to, float part) {
    return static_cast<uint8_t>(from + (to - from) * part);
}

ParticleStyle ReadFile(const std::string& file) {
    const ParticleStyle none{.seconds = 0};
    auto text = base::TheFiles().Read(file);
    if (!text) {
        printFlaw("can't find particles %s", file);
        return none;
    }
    try {
        return text->starts_with('<') ? ReadParticleList(*text, file) : ParticleStyle::Read(*text, file);
    } catch (const std::exception& error) {
        printFlaw("%s", error.what());
        return none;
    }
}

}  // namespace

ParticleStyle ParticleStyle::Read(const std::string& text, const std::string& file) {
    ParticleStyle style;
    std::string field;
    try {
        json root = json::parse(text);
        for (const auto& [key, value] : root.items()) {
            field = " " + key;
            auto range = [](const json& from) {
                return Range{from.at(0).get<float>(), from.at(1).get<float>()};
            };
            if (key == "picture")
                style.picture = value;
            else if (key == "rate")
                style.rate = value;
            else if (key == "seconds")
                style.seconds = value;
            else if (key == "life")
                style.life = range(value);
            else if (key == "direction")
                style.direction = range(value);
            else if (key == "speed")
                style.speed = range(value);
            else if (key == "spin")
                style.spin = range(value);
            else if (key == "area")
                style.area = {range(value).from, range(value).to};
            else if (key == "gravity")
                style.gravity = {range(value).from, range(value).to};
            else if (key == "size")
                style.firstSize = range(value.at(0)), style.lastSize = range(value.at(1));
            else if (key == "colors")
                style.firstColor = ReadColor(value.at(0)), style.lastColor = ReadColor(value.at(1));
            else if (key == "blend" && value == "add")
                style.blend = Blend::Add;
            else
                throw std::runtime_error("unknown setting");
        }
        field.clear();
        style.CheckParticleCount();
    } catch (const std::exception& error) {
        throw std::runtime_error(file + field + ": " + error.what());
    }
    return style;
}

void ParticleStyle::CheckParticleCount() const {
    if (!(rate >= 0 && rate <= 5000 && life.to <= 60)) throw std::runtime_error("too many particles");
}

Particles::Particles() : Particles(ParticleStyle{.seconds = 0}) {}
Particles::Particles(const std::string& file) : Particles(ReadFile(file)) {}
Particles::Particles(ParticleStyle style) : style_(std::move(style)) {}
Particles::~Particles() { TheEngine().scheduler.Cancel(work_); }

void Particles::Entered() {
    work_ = TheEngine().scheduler.Every(0, [this](double elapsed) {
        if (!IsPaused()) Advance(static_cast<float>(elapsed));
    });
}
void Particles::Exited() { TheEngine().scheduler.Cancel(std::exchange(work_, 0)); }

void Particles::Start() {
    particles_.clear();
    age_ = due_ = 0;
    emits_ = true;
}
void Particles::Stop() { emits_ = false; }

void Particles::Add() {
    float angle = engine::Draw(style_.direction) * static_cast<float>(M_PI) / 180;
    Vec2 place{engine::Draw({-style_.area.width / 2, style_.area.width / 2}),
               engine::Draw({-style_.area.height / 2, style_.area.height / 2})};
    particles_.push_back({place, Vec2{std::cos(angle), std::sin(angle)} * engine::Draw(style_.speed), 0,
                          std::max(0.01f, engine::Draw(style_.life)), 0, engine::Draw(style_.spin),
                          engine::Draw(style_.firstSize), engine::Draw(style_.lastSize)});
}

void Particles::Advance(float seconds) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.speed += style_.gravity * seconds;
        particle.place += particle.speed * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
    age_ += seconds;
    if (style_.seconds >= 0 && age_ >= style_.seconds) emits_ = false;
    if (!emits_) return;
    for (due_ += style_.rate * seconds; due_ >= 1; due_ -= 1) Add();
}

void Particles::Draw(Renderer& renderer) {
    if (particles_.empty()) return;
    if (!picture_) picture_ = style_.own ? style_.own : ThePictures().Get(style_.picture);
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    const Rect& uv = picture_->uv;
    for (const Particle& particle : particles_) {
        float part = particle.age / particle.life,
              half = (particle.firstSize + (particle.lastSize - particle.firstSize) * part) / 2;
        float angle = particle.turn * static_cast<float>(M_PI) / 180;
        Vec2 right = Vec2{std::cos(angle), std::sin(angle)} * half, up{-right.y, right.x};
        const Color &from = style_.firstColor, &to = style_.lastColor;
        Color color{MixChannel(from.r, to.r, part), MixChannel(from.g, to.g, part),
                    MixChannel(from.b, to.b, part), MixChannel(from.a, to.a, part)};
        auto first = static_cast<uint16_t>(vertices.size());
        vertices.push_back({particle.place - right - up, {uv.x, uv.Top()}, color});
        vertices.push_back({particle.place + right - up, {uv.Right(), uv.Top()}, color});
        vertices.push_back({particle.place - right + up, {uv.x, uv.y}, color});
        vertices.push_back({particle.place + right + up, {uv.Right(), uv.y}, color});
        for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
        if (vertices.size() > 60000) break;
    }
    renderer.DrawTriangles(picture_->texture, vertices, indices, style_.blend);
}

}  // namespace engine
