// What colours say. They are given: screens may change around them, never they. Texts take them by `SetSignalColor`, which keeps
// them readable on dark panels. Qualities and tiredness: qualityutil.h; alliances' flags: UIFlag.
#pragma once
#include "engine/palette.h"

// What can be paid or is there, and what is missing.
constexpr base::Color enoughColor{40, 238, 40}, lackingColor{255, 0, 0};
// The same where conditions are listed: at the forge and in a country's offices.
constexpr base::Color metColor{45, 203, 112}, unmetColor{214, 72, 61}, missingPartColor{218, 46, 21};
constexpr base::Color fullStorageTint{193, 59, 56};
constexpr base::Color raisedSkillColor{0, 255, 60}, raisedSoldierColor{45, 203, 112};  // levels with a bonus

constexpr base::Color successColor{255, 249, 249}, failureColor{255, 48, 49};  // messages that float by

constexpr base::Color ownRowTint{247, 247, 103}, ownNameColor{255, 255, 0};  // in lists of many lords
constexpr base::Color friendNameColor{40, 238, 40}, friendCountryColor{30, 144, 255};  // of a war team
constexpr base::Color ownSpeechTint{111, 155, 211}, othersSpeechTint{223, 96, 96};

// Of a country's flag; black for nobody's, white for special cities.
inline base::Color CountryColor(int64_t country) {
    if (country < 0) return {};
    return country >= 1 && country <= 6 ? engine::PaletteColor("country" + std::to_string(country))
                                        : base::Color{0, 0, 0};
}
// Of what a country's city wears besides its flag.
inline base::Color BannerColor(int64_t country) {
    return engine::PaletteColor("banner" + std::to_string(country));
}
constexpr base::Color blessedCityTint{255, 255, 0};

// Castles that can be raided: the player's own, one with a fresh report, one that was raided before.
constexpr base::Color ownCastleColor{30, 144, 255}, knownCastleColor{255, 255, 0},
    raidedCastleColor{234, 12, 12};
