// Plays one music track and any number of short effects. Files are given by their game paths
// ("audio/sound/base/lvup.mp3"). A file that is missing or broken is reported and stays silent. Without a
// sound device everything stays silent.
#pragma once
#include <map>
#include <memory>
#include <string>

namespace engine {

class Audio {
  public:
    Audio();
    ~Audio();

    // Music. Starting a track stops the previous one.
    void PlayMusic(const std::string& file, bool loops = true);
    void StopMusic();
    void SetMusicVolume(float volume);  // 0 to 1
    float MusicVolume() const { return musicVolume_; }
    const std::string& Music() const { return music_; }  // the last requested file; empty once it is stopped

    // Effects. An effect is loaded at its first use and stays loaded until it is
    // unloaded, which also stops it.
    void PreloadEffect(const std::string& file);
    void UnloadEffect(const std::string& file);
    bool IsLoaded(const std::string& file) const { return effects_.contains(file); }
    bool PlayEffect(const std::string& file);  // false when it can't be played

    // Called when the program goes to the background and when it comes back.
    void Pause();
    void Resume();

  private:
    struct Stream;
    struct Sample;
    bool Open();

    std::unique_ptr<Stream> stream_;
    std::map<std::string, std::unique_ptr<Sample>, std::less<>> effects_;
    std::string music_;
    float musicVolume_ = 1;
    bool tried_ = false, open_ = false;
};

Audio& TheAudio();

}  // namespace engine
