#pragma once
#include "engine/particles.h"

namespace engine {

// Particles as common tools write them: a property list with "maxParticles", "particleLifespan", "startColorRed" and so on, and a
// picture beside it or inside. Those that turn around a middle fly straight away from it. Throws with the file and the cause.
ParticleStyle ReadParticleList(const std::string& text, const std::string& file);

}  // namespace engine
