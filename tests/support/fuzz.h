// Tests with random input. FUZZ_SECONDS=300 runs them longer. A failure prints the seed, and FUZZ_SEED
// repeats it.
#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <random>

#include "base/clock.h"
#include "base/log.h"

// Tries one seed after the other until the time is over or a test fails.
inline void ForSeeds(const std::function<void(unsigned seed)>& attempt, unsigned first = 1) {
    const auto variable = [](const char* name, double otherwise) {
        const char* value = std::getenv(name);
        return value ? std::atof(value) : otherwise;
    };
    const auto now = [] { return base::Clock().MonotonicTime(); };
    const double end = now() + variable("FUZZ_SECONDS", 1);
    auto seed = static_cast<unsigned>(variable("FUZZ_SEED", first));
    do {
        SCOPED_TRACE("FUZZ_SEED=" + std::to_string(seed));
        attempt(seed++);
    } while (now() < end && !testing::Test::HasFailure());
}

// Feeds broken copies of valid texts to a parser of external input.
class Fuzz : public testing::Test {
  protected:
    void SetUp() override {
        former_ = base::SetPrintFunc([](const std::string&) {});
    }
    void TearDown() override { base::SetPrintFunc(former_); }

    // Calls `read` with one broken copy after another.
    void Run(const std::vector<std::string>& good, const std::string& pieces,
             const std::function<void(std::string)>& read) {
        ForSeeds([&](unsigned seed) {
            std::mt19937 random(seed);
            read(Corrupt(good[random() % good.size()], good[random() % good.size()], pieces, random));
        });
    }

  private:
    static std::string Corrupt(std::string text, const std::string& other, const std::string& pieces,
                               std::mt19937& random) {
        for (int changes = 1 + random() % 8; changes > 0 && !text.empty(); --changes) {
            size_t at = random() % text.size(),
                   length = std::min<size_t>(1 + random() % 16, text.size() - at);
            switch (random() % 6) {
                case 0: text[at] = static_cast<char>(random()); break;
                case 1: text.erase(at, length); break;
                case 2: text.insert(at, text.substr(at, length)); break;
                case 3: text[at] = pieces[random() % pieces.size()]; break;
                case 4:
                    text.insert(at, std::string(random() % 2000, pieces[random() % pieces.size()]));
                    break;
                case 5: text.insert(at, other.substr(random() % other.size())); break;
            }
        }
        return text;
    }
    base::PrintFunc former_;
};
