#pragma once
#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>
#include <memory>
#include <string>

#include "engine/render/graphics.h"
#include "engine/render/render_texture.h"
#include "engine/system/screen.h"
#include "engine/system/window.h"

// Gives a test a screen of its own size, without a display, that it can read.
class Offscreen : public testing::Test {
 protected:
  void SetUp() override { SetSize(64, 64); }
  void TearDown() override { window_.reset(); }

  void SetSize(int width, int height) {
    if (!window_) window_ = std::make_unique<Window>(Window::Options{.offscreen = true});
    window_->Resize(width, height);
    SetScreenFramebuffer(window_->Framebuffer());
  }

  // What is on the screen; with PICTURES set to a folder it is also kept there under this name.
  const Texture& Screenshot(const std::string& name = "") {
    ReadPixels(picture_,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    const char* folder = std::getenv("PICTURES");
    if (!folder || name.empty()) return picture_;
    std::ofstream file(std::string(folder) + "/" + name + ".ppm", std::ios::binary);
    file << "P6 " << picture_.Width() << ' ' << picture_.Height() << " 255\n";
    const auto row = static_cast<std::streamsize>(picture_.Width()) * 3;
    for (int y = picture_.Height(); y-- > 0;) {
      file.write(reinterpret_cast<const char*>(&picture_.Pixels()[static_cast<size_t>(y) * row]),
                 row);
    }
    return picture_;
  }

 private:
  std::unique_ptr<Window> window_;
  Texture picture_{1, 1, 3};
};
