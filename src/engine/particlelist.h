#pragma once
#include "engine/particles.h"

namespace engine {

// Reads particles in the format of common tools: a property list with "maxParticles", "particleLifespan",
// "startColorRed" and so on, and a picture next to it or inside it. Particles that should circle around a
// middle fly straight away from it instead. Throws with the file and the cause.
ParticleStyle ReadParticleList(const std::string& text, const std::string& file);

}  // namespace engine
