#pragma once

namespace engine {

// Many Chinese characters are drawn a little differently where traditional ones are written. Texts laid out from then on.
void UseTraditionalForms(bool use);

}  // namespace engine
