/*
 * Opens an OpenGL ES context without a surface and lets a renderbuffer stand in for the screen.
 * SetUp leads through SetSize to the context, the framebuffer and the engine's screen size; after
 * that a test can draw, and Screenshot reads the pixels back. Context and framebuffer are shared
 * by the tests of a process, so a derived SetUp calls this one before it draws.
 */
#pragma once
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

#include "engine/render/graphics.h"
#include "engine/render/render_texture.h"
#include "engine/system/screen.h"

// Gives a test a graphics context without a window, and a screen of its own size that it can read.
class Offscreen : public testing::Test {
 protected:
  void SetUp() override { SetSize(64, 64); }

  void SetSize(int width, int height) {
    OpenContext();
    screen.width = width, screen.height = height;
    static GLuint framebuffer = 0, color = 0;
    // Zero means not made yet; later calls only give the same renderbuffer new storage, whose
    // content is undefined until something is drawn.
    if (!framebuffer) glGenFramebuffers(1, &framebuffer), glGenRenderbuffers(1, &color);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    // A context without a surface has no default framebuffer to draw into, so the engine is told
    // to use this one.
    SetScreenFramebuffer(framebuffer);
  }

  // What is on the screen; with PICTURES set to a folder it is also kept there under this name.
  const Texture& Screenshot(const std::string& name = "") {
    // The next call overwrites this picture, so whoever wants to compare two has to copy the
    // first.
    Texture& picture = picture_;
    ReadPixels(picture,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    const char* folder = std::getenv("PICTURES");
    if (!folder || name.empty()) return picture;
    std::ofstream file(std::string(folder) + "/" + name + ".ppm", std::ios::binary);
    file << "P6 " << picture.Width() << ' ' << picture.Height() << " 255\n";
    const auto row = static_cast<std::streamsize>(picture.Width()) * 3;
    // The picture's rows go from bottom to top, those of a PPM file from top to bottom.
    for (int y = picture.Height(); y-- > 0;) {
      file.write(reinterpret_cast<const char*>(&picture.Pixels()[static_cast<size_t>(y) * row]),
                 row);
    }
    return picture;
  }

 private:
  // It lasts until the process ends, like the app's own.
  static void OpenContext() {
    // Runs once; a failure is remembered and fails each later test as well.
    static const bool isOpen = [] {
      const EGLDisplay display =
          eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
      eglInitialize(display, nullptr, nullptr);
      eglBindAPI(EGL_OPENGL_ES_API);
      const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE,
                               EGL_PBUFFER_BIT, EGL_NONE};
      EGLConfig config = nullptr;
      EGLint count = 0;
      eglChooseConfig(display, wanted, &config, 1, &count);
      const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
      const EGLContext context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
      return eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context) == EGL_TRUE;
    }();
    ASSERT_TRUE(isOpen) << "no graphics context";
  }

  Texture picture_{1, 1, 3};
};
