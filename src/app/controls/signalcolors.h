// Colours with a meaning. They are prescribed: screens may be redesigned around them, but the colours stay.
// Texts use them with `SetSignalColor`, which keeps them readable on dark panels. Colours of qualities and
// tiredness are in qualityutil.h, those of alliance flags in UIFlag.
#pragma once
#include "engine/palette.h"

// For what can be paid or is available, and for what is missing.
constexpr base::Color enoughColor{40, 238, 40}, lackingColor{255, 0, 0};
// For conditions that are met or unmet: at the forge and in a country's offices.
constexpr base::Color metColor{45, 203, 112}, unmetColor{214, 72, 61}, missingPartColor{218, 46, 21};
constexpr base::Color fullStorageTint{193, 59, 56};
constexpr base::Color raisedSkillColor{0, 255, 60}, raisedSoldierColor{45, 203, 112};  // levels with a bonus

constexpr base::Color successColor{255, 249, 249}, failureColor{255, 48, 49};  // floating messages

constexpr base::Color ownRowTint{247, 247, 103}, ownNameColor{255, 255, 0};  // the player in a list of lords
constexpr base::Color friendNameColor{40, 238, 40}, friendCountryColor{30, 144, 255};  // on the player's side
constexpr base::Color ownSpeechTint{111, 155, 211}, othersSpeechTint{223, 96, 96};

// The colour of a country's flag; black for no country, white for special cities.
inline base::Color CountryColor(int64_t country) {
    if (country < 0) return {};
    return country >= 1 && country <= 6 ? engine::PaletteColor("country" + std::to_string(country))
                                        : base::Color{0, 0, 0};
}
// The colour of plates and backgrounds on a country's city. Its flag has CountryColor.
inline base::Color BannerColor(int64_t country) {
    return engine::PaletteColor("banner" + std::to_string(country));
}
constexpr base::Color blessedCityTint{255, 255, 0};

// Names of castles in raids: the player's own castle, a castle that the player has investigated (while the
// result is valid), and a castle that was raided before.
constexpr base::Color ownCastleColor{30, 144, 255}, knownCastleColor{255, 255, 0},
    raidedCastleColor{234, 12, 12};
