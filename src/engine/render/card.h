#pragma once
#include <GLES3/gl3.h>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

class Texture;

// The graphics card's side of things, for the sources of this folder alone. Nothing here may be
// called outside drawing, except that whatever holds card objects may be made and destroyed at any
// time.

// The kinds of objects that live on the card.
enum class CardKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer };

// One object on the card. It is made at its first use, and again after the context was lost; its
// number is given back at the next drawing after its end.
class CardObject {
 public:
  explicit CardObject(CardKind kind) : kind_(kind) {}
  CardObject(CardObject&& other) noexcept
      : kind_(other.kind_), id_(std::exchange(other.id_, 0)), context_(other.context_) {}
  ~CardObject() { Release(); }

  bool IsMissing() const;  // what it held has to be filled in, too
  GLuint Get();
  void Release();

 private:
  CardKind kind_;
  GLuint id_ = 0;
  int context_ = 0;
};

// Frees what has ended since the last drawing. Each drawing begins with it.
void TidyCard();

// A program of the card, compiled at its first use. Both parts see the same definitions.
class Shader {
 public:
  Shader(std::string vertexPart, std::string fragmentPart, std::string definitions = "")
      : vertexPart_(std::move(vertexPart)),
        fragmentPart_(std::move(fragmentPart)),
        definitions_(std::move(definitions)) {}

  // Makes it the present program. Textures are read from the units in the order of their names.
  void Use(std::initializer_list<const char*> textures = {});
  GLint Find(const char* uniform);  // of the present program

 private:
  void Compile();

  std::string vertexPart_, fragmentPart_, definitions_;
  GLuint program_ = 0;
  int context_ = 0;
  std::unordered_map<std::string, GLint> uniforms_;
};

// Binds a texture to a unit, after sending its pixels if they changed.
void BindTexture(int unit, const Texture& texture);
void BindPlainTexture(int unit, GLuint texture);

// The framebuffer of the active target, and its size.
struct Target {
  GLuint framebuffer;
  int width, height;
};
Target ActiveTarget();
