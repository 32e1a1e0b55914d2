#include "engine/audio.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

#include "base/files.h"
#include "base/log.h"

using namespace engine;

// Plays sound without a device, also when the test is started by hand.
const int dummy = setenv("SDL_AUDIODRIVER", "dummy", 0);

TEST(Audio, FindsSoundsInAnyFormatAndIgnoresMissingOnes) {
    Audio& audio = TheAudio();
    int errors = base::ErrorCount();
    audio.PlayMusic("audio/music/city.mp3");
    EXPECT_EQ(audio.Music(), "audio/music/city.mp3");
    audio.SetMusicVolume(2);
    EXPECT_EQ(audio.MusicVolume(), 1);
    const std::string click = "audio/sound/base/click_button.mp3";
    EXPECT_TRUE(audio.PlayEffect(click));
    EXPECT_TRUE(audio.IsLoaded(click));
    audio.UnloadEffect(click);
    EXPECT_FALSE(audio.IsLoaded(click));
    EXPECT_FALSE(audio.PlayEffect("audio/none.mp3"));
    audio.PlayMusic("audio/none.mp3");
    audio.StopMusic();
    EXPECT_EQ(base::ErrorCount(), errors);
}

TEST(Audio, ABrokenFileIsReportedWithItsName) {
    std::string folder = std::filesystem::temp_directory_path() / "audio_test";
    base::Files::WritePath(folder + "/broken.wav", "RIFF, but no sound");
    base::TheFiles().AddSearchPath(folder);
    std::string printed;
    auto former = base::SetPrintFunc([&](const std::string& line) { printed += line; });
    EXPECT_FALSE(TheAudio().PlayEffect("broken.mp3"));
    base::SetPrintFunc(former);
    EXPECT_NE(printed.find("broken.wav"), std::string::npos) << printed;
    TheAudio().UnloadEffect("broken.mp3");
    base::Files::RemovePath(folder);
}

// SDL's dummy device discards the sound. The disk device writes the samples to a file instead.
TEST(Audio, ManySoundsAtOnceArentClipped) {
    const std::string file = std::filesystem::temp_directory_path() / "audio_test.raw";
    const std::string command = base::Format(
        "env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX SDL_AUDIODRIVER=disk SDL_DISKAUDIOFILE='%s' \"%s\" --gtest_also_run_disabled_tests --gtest_filter=*PlaysManySounds",
        file, std::filesystem::read_symlink("/proc/self/exe").string());
    ASSERT_EQ(std::system((command + " >/dev/null").c_str()), 0);
    const std::string heard = base::Files::ReadPath(file).value_or("");
    std::vector<float> samples(heard.size() / sizeof(float));
    std::memcpy(samples.data(), heard.data(), samples.size() * sizeof(float));
    base::Files::RemovePath(file);
    float loudest = 0;
    for (float sample : samples) loudest = std::max(loudest, std::abs(sample));
    EXPECT_GT(loudest, 0.85f);  // twenty swords are loud
    EXPECT_LT(loudest, 0.91f);  // the sum of all sounds isn't clipped
}
TEST(Audio, DISABLED_PlaysManySounds) {
    for (int i = 0; i < 20; ++i) TheAudio().PlayEffect("audio/sound/combat/soldier/sword.mp3");
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
}
