// Sprite sheets as common packing tools write them: one large texture and a list of the pictures in it.
#pragma once
#include <random>
#include <string>
#include <vector>

#include "base/files.h"
#include "engine/pixels.h"

constexpr int packedPictures = 256;  // in each sheet: "packed0/0.png" to "packed0/255.png"

// Writes this many sheets, e.g. "spritesheets/packed0.plist", and returns their names.
inline std::vector<std::string> WritePackedSheets(const std::string& folder, int count) {
    constexpr int side = 2048, row = 16, picture = side / row;
    engine::Pixels texture(side, side);
    std::minstd_rand noise(1);  // as in painted art, which takes longer to decode than plain areas
    for (size_t i = 0; i < texture.pixels.size(); ++i)
        texture.pixels[i] = i % 4 == 3 ? 255 : static_cast<uint8_t>(i / side % 200 + noise() % 16);
    std::vector<std::string> names;
    for (int sheet = 0; sheet < count; ++sheet) {
        std::string list = "<plist><dict><key>frames</key><dict>";
        for (int i = 0; i < packedPictures; ++i)
            list += base::Format(
                "<key>packed%d/%d.png</key><dict><key>frame</key><string>{{%d,%d},{%d,%d}}</string></dict>",
                sheet, i, i % row * picture, i / row * picture, picture, picture);
        const std::string name = base::Format("spritesheets/packed%d", sheet);
        base::Files::WritePath(folder + "/" + name + ".plist", list + "</dict></dict></plist>");
        WritePng(texture, folder + "/" + name + ".png");
        names.push_back(name + ".plist");
    }
    base::TheFiles().AddSearchPath(folder);
    return names;
}
