// Records the output in the places where the most sounds come together, and measures the mix
// (docs/figures.md).
#include <cstring>
#include <filesystem>
#include <thread>

#include "app/controls/musicutil.h"
#include "app/views/base/animationutil.h"
#include "base/arguments.h"
#include "base/files.h"
#include "bench/battlescene.h"
#include "bench/mapframes.h"
#include "engine/audio.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"

namespace {

constexpr const char* usage =
    "usage: bench_sound\n"
    "Records the game's sound and prints how much louder the sounds are than the music (docs/figures.md).\n";

const std::string recording = std::filesystem::temp_directory_path() / "bench_sound.raw";

// Runs the frames in real time, since the sound thread has no other clock.
void RunFrames(double seconds) {
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < seconds * 60; ++frame) {
        TheEngine().RunFrame();
        std::this_thread::sleep_until(start + std::chrono::duration<double>((frame + 1) / 60.0));
    }
}

size_t RecordedBytes() { return static_cast<size_t>(std::filesystem::file_size(recording)); }

struct Mix {
    double mean = 0, loudest = 0;  // mean and highest power of the tenths of a second
    int broken = 0;
};
Mix MeasureMix(size_t from, size_t to) {
    const std::string all = base::Files::ReadPath(recording).value_or("");
    std::vector<float> samples((to - from) / sizeof(float));
    std::memcpy(samples.data(), all.data() + from, samples.size() * sizeof(float));
    constexpr size_t tenth = 44100 * 2 / 10;
    Mix mix;
    size_t count = 0;
    for (size_t i = 0; i + tenth <= samples.size(); i += tenth, ++count) {
        double power = 0;
        for (size_t at = i; at < i + tenth; ++at) {
            power += samples[at] * samples[at];
            mix.broken += std::abs(samples[at]) >= 1;
        }
        mix.mean += power / tenth;
        mix.loudest = std::max(mix.loudest, power / tenth);
    }
    mix.mean /= static_cast<double>(std::max<size_t>(1, count));
    return mix;
}
double Decibel(double part, double whole) {
    return 10 * std::log10(std::max(part, 1e-9) / std::max(whole, 1e-9));
}

// Measures a place with its music alone, then with all sounds.
void Measure(const char* place, double seconds, const std::function<void()>& happens) {
    EnableSound(false);
    size_t start = RecordedBytes();
    RunFrames(5);
    const Mix music = MeasureMix(start, RecordedBytes());
    EnableSound(true);
    start = RecordedBytes();
    happens();
    RunFrames(seconds);
    const Mix all = MeasureMix(start, RecordedBytes());
    std::printf(
        "%-24s %-36s %5.1f dB alone, with all sounds %+5.1f dB, at the loudest moment %+5.1f dB; %d broken samples\n",
        place, engine::TheAudio().Music().c_str(), Decibel(music.mean, 1), Decibel(all.mean, music.mean),
        Decibel(all.loudest, music.mean), all.broken);
    std::fflush(stdout);
}

void Harvest() {
    for (const int currency : yieldedCurrencies)
        ResourceGet(currency, 100'000, engine::Vec2{600, 300}, engine::Vec2{900, 600});
}

}  // namespace

int main(int count, char** arguments) {
    base::Arguments(count, arguments, usage).ExitIfAnyLeft();
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
    EnterMap("city.uicity", [](dev::RealmView&) {});
    Measure("a harvest in the city", 10, Harvest);
    StartBattle();
    while (!Combats().field->IsFighting()) RunFrames(0.1);
    Measure("a fight of ten stacks", 12, [] {});
    while (!Combats().field->m_bCombatEnd) RunFrames(0.1);
    Measure("its result", 10, [] {});
    base::Files::RemovePath(recording);
    std::_Exit(0);
}
