#pragma once

namespace engine {

// Chooses the form of Chinese characters for texts that are laid out from now on: the traditional or the
// simplified one. Many characters exist in both and look a little different.
void UseTraditionalForms(bool use);

}  // namespace engine
