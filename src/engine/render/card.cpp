/*
 * Keeps what the engine owns on the graphics card: object names, shader programs, texture pixels
 * and render targets. Objects are made at first use and count as missing once the context has
 * changed, so BindTexture, Shader::Use and ActiveTarget rebuild them by themselves. Deletion is
 * put off: Release only notes a name, and TidyCard deletes it. A texture is sent again when its
 * version differs from the one on the card, or in part when only a block has changed.
 */
#include "engine/render/card.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <vector>

#include "engine/core/errors.h"
#include "engine/core/redraw.h"
#include "engine/render/graphics.h"
#include "engine/render/render_texture.h"
#include "engine/render/texture_on_card.h"
#include "engine/system/screen.h"

namespace {

int context = 1;  // counts the contexts that there have been
// Never destroyed: what ends with the process still gives its objects back.
auto& ended = *new std::vector<std::pair<CardKind, GLuint>>;
Ref<RenderTexture> activeTarget;
GLuint screenFramebuffer = 0;

}  // namespace

void ForgetGraphicsContext() {
  // Names of the former context are now missing. They are dropped without deletion, as the same
  // numbers may soon name objects of the new one.
  ++context;
  ended.clear();
  RequestSceneDraw();
}

void SetScreenFramebuffer(uint32_t framebuffer) { screenFramebuffer = framebuffer; }

bool CardObject::IsMissing() const { return id_ == 0 || context_ != context; }

GLuint CardObject::Get() {
  if (!IsMissing()) return id_;
  // The old id_ may be a leftover of a former context; it is simply overwritten.
  context_ = context;
  switch (kind_) {
    case CardKind::Texture:
      glGenTextures(1, &id_);
      break;
    case CardKind::Buffer:
      glGenBuffers(1, &id_);
      break;
    case CardKind::VertexArray:
      glGenVertexArrays(1, &id_);
      break;
    case CardKind::Framebuffer:
      glGenFramebuffers(1, &id_);
      break;
    case CardKind::Renderbuffer:
      glGenRenderbuffers(1, &id_);
      break;
  }
  return id_;
}

void CardObject::Release() {
  // Makes no call to the card, so it can run where no context is current. A name from a former
  // context is not noted at all.
  if (!IsMissing()) ended.emplace_back(kind_, id_);
  id_ = 0;
}

void TidyCard() {
  for (const auto& [kind, id] : ended) {
    switch (kind) {
      case CardKind::Texture:
        glDeleteTextures(1, &id);
        break;
      case CardKind::Buffer:
        glDeleteBuffers(1, &id);
        break;
      case CardKind::VertexArray:
        glDeleteVertexArrays(1, &id);
        break;
      case CardKind::Framebuffer:
        glDeleteFramebuffers(1, &id);
        break;
      case CardKind::Renderbuffer:
        glDeleteRenderbuffers(1, &id);
        break;
    }
  }
  ended.clear();
}

void Shader::Compile() {
  const auto compile = [&](GLenum kind, const std::string& part) {
    const std::string source = "#version 300 es\nprecision highp float;\nprecision highp int;\n" +
                               definitions_ + "\n#line 1\n" + part;
    const char* text = source.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program_, shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    std::array<char, 2000> message{};
    if (!isGood) glGetShaderInfoLog(shader, message.size(), nullptr, message.data());
    // The program still holds the attached shader, so this only marks it to go along with the
    // program.
    glDeleteShader(shader);
    if (!isGood) throw Error(std::string("a shader doesn't compile: ") + message.data());
  };
  program_ = glCreateProgram();
  context_ = context;
  // Places of uniforms belong to one linked program and may differ in the next.
  uniforms_.clear();
  compile(GL_VERTEX_SHADER, vertexPart_);
  compile(GL_FRAGMENT_SHADER, fragmentPart_);
  glLinkProgram(program_);
  GLint isGood = 0;
  glGetProgramiv(program_, GL_LINK_STATUS, &isGood);
  if (isGood) return;
  std::array<char, 2000> message{};
  glGetProgramInfoLog(program_, message.size(), nullptr, message.data());
  throw Error(std::string("a shader doesn't link: ") + message.data());
}

void Shader::Use(std::initializer_list<const char*> textures) {
  const bool isNew = program_ == 0 || context_ != context;
  if (isNew) Compile();
  glUseProgram(program_);
  if (!isNew) return;
  int unit = 0;
  // Samplers get units 0, 1, 2 in the order given. The program remembers them, so once after
  // linking is enough, but it must be in use by then.
  for (const char* texture : textures) glUniform1i(Find(texture), unit++);
}

GLint Shader::Find(const char* uniform) {
  const auto found = uniforms_.find(uniform);
  if (found != uniforms_.end()) return found->second;
  // A uniform that the shader lacks gives -1, which is kept too; setting it does nothing.
  return uniforms_[uniform] = glGetUniformLocation(program_, uniform);
}

namespace {

// The card mixes neighbouring pixels, which is right only for colours multiplied by their alpha.
std::vector<uint8_t> MultipliedByAlpha(const std::vector<uint8_t>& pixels) {
  std::vector<uint8_t> result(pixels.size());
  for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
    const int alpha = pixels[i + 3];
    for (size_t k = 0; k < 3; ++k) {
      // Adding 127 rounds to the nearest: 201 at alpha 128 gives 101, where plain division would
      // give 100.
      result[i + k] = static_cast<uint8_t>((pixels[i + k] * alpha + 127) / 255);
    }
    result[i + 3] = static_cast<uint8_t>(alpha);
  }
  return result;
}

// For 800 x 600 the larger side is halved nine times, from 800 down to 1, so the last level is 9.
int LastMipmapOf(const Texture& texture) {
  int level = 0;
  for (int size = std::max(texture.Width(), texture.Height()); size > 1; size /= 2) ++level;
  return level;
}

void SendPixels(const Texture& texture) {
  int largest = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
  // A texture too large for the card is sent as a smaller copy and stays as it is itself. With a
  // limit of 4096, 8192 x 4096 becomes 4096 x 2048. The larger side then equals the limit, so the
  // second call goes straight on.
  if (const int side = std::max(texture.Width(), texture.Height());
      side > largest && !texture.Pixels().empty()) {
    Texture smaller(1, 1, texture.Channels(), texture.withMipmaps);
    smaller.Reset(texture.Width(), texture.Height(), texture.Channels(), texture.Pixels());
    smaller.Scale(std::max(1, texture.Width() * largest / side),
                  std::max(1, texture.Height() * largest / side));
    return SendPixels(smaller);
  }
  const bool hasAlpha = texture.Channels() == 4;
  const auto& pixels = texture.Pixels();
  const bool isEmpty = pixels.empty();
  const auto multiplied = hasAlpha && !isEmpty ? MultipliedByAlpha(pixels) : std::vector<uint8_t>();
  // Without pixels the card only sets aside the storage, with undefined content; ActiveTarget
  // clears it for render textures.
  const uint8_t* data = isEmpty ? nullptr : hasAlpha ? multiplied.data() : pixels.data();
  // Rows lie close together: one of 5 RGB pixels has 15 bytes, where the default would expect 16.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, hasAlpha ? GL_RGBA8 : GL_RGB8, std::max(texture.Width(), 1),
               std::max(texture.Height(), 1), 0, hasAlpha ? GL_RGBA : GL_RGB, GL_UNSIGNED_BYTE,
               data);
  if (!texture.withMipmaps) return;
  // The levels are made from the base level, which may be set to a smaller one with former pixels.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, LastMipmapOf(texture));
  glGenerateMipmap(GL_TEXTURE_2D);
}

void SendBlock(const Texture& texture, glm::ivec2 from, glm::ivec2 size) {
  int largest = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
  const bool isScaled = std::max(texture.Width(), texture.Height()) > largest;
  // A block fits only if the card holds the same size and format. Mipmaps would have to be made
  // anew in any case, so all is sent then.
  if (isScaled || texture.withMipmaps || texture.Channels() != 4) return SendPixels(texture);
  const auto block = MultipliedByAlpha(texture.GetBlock(from.x, from.y, size.x, size.y));
  glTexSubImage2D(GL_TEXTURE_2D, 0, from.x, from.y, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE,
                  block.data());
}

// Runs at each binding, so a changed filter, wrap or mipmap setting works without sending the
// pixels again. It must come after SendPixels, which sets the base level to 0.
void SetSampling(const Texture& texture) {
  const auto set = [](GLenum name, int value) { glTexParameteri(GL_TEXTURE_2D, name, value); };
  const bool isSmooth = texture.filter == TextureFilter::Bilinear;
  // Only for textures with mipmaps: without the further levels such a filter would make the
  // texture incomplete, and it would be sampled as black.
  const int mipmapped = isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST;
  const int plain = isSmooth ? GL_LINEAR : GL_NEAREST;
  set(GL_TEXTURE_MAG_FILTER, plain);
  set(GL_TEXTURE_MIN_FILTER, texture.withMipmaps ? mipmapped : plain);
  const int wrap = texture.wrap == TextureWrap::Clamp    ? GL_CLAMP_TO_EDGE
                   : texture.wrap == TextureWrap::Repeat ? GL_REPEAT
                                                         : GL_MIRRORED_REPEAT;
  set(GL_TEXTURE_WRAP_S, wrap);
  set(GL_TEXTURE_WRAP_T, wrap);
  const int last = texture.withMipmaps ? LastMipmapOf(texture) : 0;
  set(GL_TEXTURE_BASE_LEVEL, std::clamp(graphicsSettings.skippedMipmaps, 0, last));
  set(GL_TEXTURE_MAX_LEVEL, last);
  // The card is asked at the first call only, which needs a current context.
  static const bool canBeAnisotropic = [] {
    const auto* names = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    return names && std::strstr(names, "GL_EXT_texture_filter_anisotropic");
  }();
  constexpr GLenum maxAnisotropy = 0x84FE;
  if (canBeAnisotropic) set(maxAnisotropy, std::clamp(texture.anisotropy, 1, 16));
}

Texture::OnCard& OnCardOf(Texture& texture) {
  if (!texture.onCard) texture.onCard = std::make_unique<Texture::OnCard>();
  return *texture.onCard;
}

}  // namespace

void BindPlainTexture(int unit, GLuint texture) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, texture);
}

void BindTexture(int unit, const Texture& texture) {
  // What is on the card is a mere copy of the texture, so it may change for a const one.
  Texture::OnCard& side = OnCardOf(const_cast<Texture&>(texture));
  // Asked before Get, which makes the object and so would hide that its pixels are missing.
  const bool isMissing = side.texture.IsMissing();
  BindPlainTexture(unit, side.texture.Get());
  if (isMissing || side.version != texture.version) {
    SendPixels(texture);
    side.version = texture.version;
  } else if (side.changedFrom != side.changedTo) {
    SendBlock(texture, side.changedFrom, side.changedTo - side.changedFrom);
  }
  // An empty block means that nothing is left to send; sending the whole texture covers it as
  // well.
  side.changedTo = side.changedFrom;
  SetSampling(texture);
}

RenderTexture::RenderTexture(int width, int height, const std::string& itsName)
    : Texture(width, height, WithoutPixels{}) {
  name = itsName;
}

// The next BindTexture or ActiveTarget makes new objects.
void RenderTexture::Release() { onCard.reset(); }

RenderTexture* RenderTexture::Active() { return activeTarget.Get(); }
void RenderTexture::SetActive(RenderTexture* target) { activeTarget = target; }

Target ActiveTarget() {
  RenderTexture* texture = activeTarget.Get();
  if (!texture) return {screenFramebuffer, screen.width, screen.height};
  const int width = texture->Width(), height = texture->Height();
  Texture::OnCard& side = OnCardOf(*texture);
  // The depth buffer must have the size of the colours, so a resized texture is fitted out again.
  // This also leaves the texture bound to unit 0.
  if (side.framebuffer.IsMissing() || side.targetWidth != width || side.targetHeight != height) {
    side.targetWidth = width, side.targetHeight = height;
    BindTexture(0, *texture);
    glBindRenderbuffer(GL_RENDERBUFFER, side.depth.Get());
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, side.framebuffer.Get());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, side.texture.Get(),
                           0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER,
                              side.depth.Get());
    glClearColor(0, 0, 0, 0);
    // A scissor would limit the clearing to its rectangle.
    glDisable(GL_SCISSOR_TEST);
    // New storage holds undefined content; a texture with pixels of its own has just been sent and
    // keeps them.
    if (texture->Pixels().empty()) glClear(GL_COLOR_BUFFER_BIT);
  }
  return {side.framebuffer.Get(), width, height};
}

// Reads from the active target, or from the screen if there is none, with the bottom row first. A
// negative size counts as 0.
void ReadPixels(Texture& into, const Rect& area) {
  const Target target = ActiveTarget();
  const int width = std::max(0, static_cast<int>(area.width));
  const int height = std::max(0, static_cast<int>(area.height));
  std::vector<uint8_t> read(static_cast<size_t>(width) * height * 4);
  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(static_cast<int>(area.x), static_cast<int>(area.y), width, height, GL_RGBA,
               GL_UNSIGNED_BYTE, read.data());
  const size_t channels = into.Channels();
  if (channels == 3) {
    // The card is read as RGBA, and the alpha is then squeezed out in place. This must go
    // forwards: pixel 2 moves from byte 8 to byte 6, over bytes that have already been copied.
    for (size_t i = 0; i < read.size() / 4; ++i) std::copy_n(&read[i * 4], 3, &read[i * 3]);
    read.resize(read.size() / 4 * 3);
  }
  into.Reset(width, height, static_cast<int>(channels), std::move(read));
}
