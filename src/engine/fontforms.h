#pragma once

namespace engine {

// Many Chinese characters look a little different where traditional Chinese is written. Chooses that form, or the simplified one,
// for texts that are laid out from now on.
void UseTraditionalForms(bool use);

}  // namespace engine
