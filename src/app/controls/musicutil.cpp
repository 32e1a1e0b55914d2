#include "app/controls/musicutil.h"

#include "app/controls/localconfig.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/audio.h"
#include "engine/engine.h"
#include "packages/mvc/viewbase.h"

using engine::TheAudio;
using engine::TheEngine;

namespace {

constexpr double checkSeconds = 0.3, fadeSeconds = 0.4, unloadSeconds = 30;
// Shortest time between two starts of a sound. Starts that are closer together would only make it louder.
constexpr double pauseSeconds = 0.07;

// The music of a view. If a script has set another one for the view, that takes precedence: a file, or a
// function that returns one.
std::string MusicOf(ViewBase& view) {
    script::Value given = view.ScriptGet("BGM");
    for (int i = 0; i < 10 && given.type() == script::Type::Function; ++i)
        given = given.AsFunction().TryCall();
    return given.type() == script::Type::Text ? given.RawText() : view.Music();
}

struct Music {
    bool music = true, sound = true, loaded = false;
    std::string current, next;
    float volume = 1;
    bool dirty = false;
    double sinceCheck = 0, now = 0;
    std::map<std::string, double> effects;  // paths of loaded sounds, with the time of their last use
    struct SoundVariants {
        double time;
        int takes, last;
    };
    std::map<std::string, SoundVariants> variants;

    void Load() {
        if (std::exchange(loaded, true)) return;
        music = LocalConfig.GetConfig("bgmEnabled").Text() != "false";
        sound = LocalConfig.GetConfig("soundEnabled").Text() != "false";
    }

    void ChooseMusic() {
        engine::Node* scene = TheEngine().RunningScene();
        if (!scene) return;
        for (auto child = scene->Children().rbegin(); child != scene->Children().rend(); ++child) {
            auto* view = dynamic_cast<ViewBase*>(child->get());
            const std::string wanted = view ? MusicOf(*view) : std::string();
            if (wanted.empty()) continue;
            if (wanted != current && wanted != next) {
                next = wanted;
                dirty = true;
            }
            return;
        }
    }

    void UnloadUnused() {
        std::erase_if(effects, [this](const auto& effect) {
            if (now - effect.second < unloadSeconds) return false;
            TheAudio().UnloadEffect(effect.first);
            return true;
        });
    }

    void Fade(double elapsed) {
        auto step = static_cast<float>(elapsed / fadeSeconds);
        if (next != current) {
            if (current.empty()) {
                current = next;
                if (TheAudio().Music() == current) return;  // it already played before the first view
                const double start = base::TheClock().ProcessorTime();
                printInfo("play music %s before clock %f", current, start);
                TheAudio().PlayMusic(current);
                printInfo("play music %s use clock %f", current, base::TheClock().ProcessorTime() - start);
                volume = music ? step : 0;
            } else if (volume > step) {
                volume -= step;
            } else {
                volume = 0;
                TheAudio().StopMusic();
                current.clear();
            }
        } else {
            float target = music ? 1 : 0;
            volume = std::abs(target - volume) > step ? volume + (target > volume ? step : -step) : target;
            dirty = volume != target && !current.empty();
        }
        TheAudio().SetMusicVolume(volume);
    }

    void Frame(double elapsed) {
        now += elapsed;
        sinceCheck += elapsed;
        if (sinceCheck > checkSeconds) {
            sinceCheck = 0;
            UnloadUnused();
            ChooseMusic();
        }
        if (dirty) Fade(elapsed);
    }

    // Returns the file to play for a sound. Frequent sounds have variants beside them ("sword-2.mp3"), which
    // are played in turn. Returns an empty text if the sound has only just started.
    std::string ChooseVariant(const std::string& path) {
        const size_t end = std::min(path.rfind('.'), path.size());
        const auto take = [&](int number) {
            return path.substr(0, end) + "-" + std::to_string(number) + path.substr(end);
        };
        auto [found, isNew] = variants.try_emplace(path, SoundVariants{-pauseSeconds, 1, 0});
        SoundVariants& sound = found->second;
        if (isNew) {
            // Counts only variants in the same folder, so that the project's own variants aren't played in
            // turn with a sound that was delivered for the game.
            const std::string file = base::TheFiles().FullPath(path),
                              start = file.substr(0, file.rfind('.')) + "-";
            while (base::TheFiles().FullPath(take(sound.takes + 1)).starts_with(start)) ++sound.takes;
        }
        if (now - sound.time < pauseSeconds) return {};
        sound.time = now;
        sound.last = sound.last % sound.takes + 1;
        return sound.last == 1 ? path : take(sound.last);
    }

    void EnsureEffectLoaded(const std::string& path) {
        if (!effects.contains(path)) {
            const double start = base::TheClock().ProcessorTime();
            TheAudio().PreloadEffect(path);
            printInfo("preload effect %s use time %f", path, base::TheClock().ProcessorTime() - start);
        }
        effects[path] = now;
    }
};

Music& State() {
    static auto* state = new Music;
    state->Load();
    return *state;
}

}  // namespace

void StartMusicLoop() {
    TheEngine().scheduler.Every(0, [](double elapsed) { State().Frame(elapsed); });
}

void EnableBGM(bool on) {
    State().music = on;
    State().dirty = true;
    LocalConfig.SetConfig("bgmEnabled", on ? "true" : "false");
}
void EnableSound(bool on) {
    State().sound = on;
    LocalConfig.SetConfig("soundEnabled", on ? "true" : "false");
}
bool IsBGMEnabled() { return State().music; }
bool IsSoundEnabled() { return State().sound; }

void PlayEffect(const std::string& path) {
    State().EnsureEffectLoaded(path);
    const std::string take = State().sound ? State().ChooseVariant(path) : std::string();
    if (take.empty()) return;
    if (take != path) State().EnsureEffectLoaded(take);
    const double start = base::TheClock().ProcessorTime();
    TheAudio().PlayEffect(take);
    printInfo("play effect %s use time %f", take, base::TheClock().ProcessorTime() - start);
}

void PreloadEffect(const std::string& path) {
    if (!base::TheFiles().Exists(path))
        throw std::runtime_error("can't preload effect " + path + " not exist!!!");
    auto files = base::TheFiles().List(path);
    if (files.empty()) State().EnsureEffectLoaded(path);
    // Loads all files of the folder. Sounds are played by names that end in ".mp3", so these names are
    // loaded.
    for (const std::string& file : files)
        State().EnsureEffectLoaded(path + "/" + file.substr(0, file.find_last_of('.')) + ".mp3");
}

void UnloadAllEffects() {
    for (const auto& [path, time] : State().effects) TheAudio().UnloadEffect(path);
    State().effects.clear();
}
