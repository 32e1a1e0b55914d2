// Attributes of a unit, addressed by type or by their keys in the data.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

namespace script {
class Table;
class Value;
}  // namespace script

namespace battle {

enum class ATTR_TYPE : uint8_t {
    ATK,
    DEF,
    MAG,
    HP,
    SPEED,
    DMGMIN,
    DMGMAX,
    ACCURACY,
    DODGE,
    DMGTIMES,
    DRAIN,
    REGEN,
    CRITICAL_RISIST,
    COUNTER_RISIST,
    HEAL_AMP,
    SOLDIERS,
    SOLDIERLIMIT,
    MAGICGROW
};
constexpr int ATTR_TYPE_COUNT = 18;
const char* AttrKey(ATTR_TYPE type);  // "attack", "defence", ...
std::optional<ATTR_TYPE> AttrOfKey(std::string_view key);

class Attributes {
  public:
    Attributes() {}
    explicit Attributes(const script::Table& table);  // unknown keys are ignored

    bool Has(ATTR_TYPE type) const { return present_ >> static_cast<int>(type) & 1; }
    double operator[](ATTR_TYPE type) const { return values_[static_cast<size_t>(type)]; }  // 0 when absent
    void Set(ATTR_TYPE type, double value) {
        values_[static_cast<size_t>(type)] = value;
        present_ |= 1u << static_cast<int>(type);
    }
    script::Value Get(std::string_view key) const;  // nil when absent, as scripts expect

  private:
    std::array<double, ATTR_TYPE_COUNT> values_{};
    uint32_t present_ = 0;
};

}  // namespace battle
