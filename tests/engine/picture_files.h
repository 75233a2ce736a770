// A folder of pictures for one test, and what a test may look at in textures.
#pragma once

#include <filesystem>
#include <string>

#include "engine/files.h"
#include "engine/image.h"

// Everything below it is gone with it.
class PictureFolder {
public:
    PictureFolder()
        : path_(std::filesystem::temp_directory_path() / ("pictures" + std::to_string(getpid()))) {
        std::filesystem::create_directories(path_);
        engine::files().setAssetsFolder(path_.c_str());
    }
    ~PictureFolder() { std::filesystem::remove_all(path_); }

    // In one colour.
    void add(const char* name, int width, int height, engine::Rgba colour = {}) const {
        engine::Image image(width, height);
        for (int i = 0; i < width * height; ++i) {
            uint8_t* pixel = image.getPixels() + i * 4;
            pixel[0] = colour.r, pixel[1] = colour.g, pixel[2] = colour.b, pixel[3] = colour.a;
        }
        image.savePng((path_ / name).c_str());
    }
    void remove(const char* name) const { std::filesystem::remove(path_ / name); }

private:
    std::filesystem::path path_;
};
