/*
 * Collects boxes, pictures, lines and glyphs as one list of shapes and draws them together as
 * instances of one quad. SetPlacement determines the plane that later calls draw in; Box, Picture,
 * Line and Text turn their input into a Shape in surface coordinates, and Add appends it along
 * with the number of its clip. Flush sends the list to the card. It also runs early, when the
 * surface or the picture changes or when the glyph atlas or the clip table is full. The order of
 * calls is the order of painting, and the last shapes wait until Flush is called.
 */
#include "engine/render/flat_painter.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <optional>

#include "engine/render/glyph_atlas.h"
#include "engine/render/texture.h"

namespace {

// The shaders compare these as plain numbers: 1 is a picture, 2 a glyph, 3 a shadow. A change of
// order has to be made there, too.
enum Kind { BoxKind, PictureKind, GlyphKind, ShadowKind };

// The vertex shader repeats these as clips[192], which is 6 * 32, and as the factor 6 before a
// clip's number.
constexpr size_t vectorsPerClip = 6, maxClips = 32;
constexpr float unbounded = 1e5f;    // half the size of a clip that isn't one
constexpr float largestGlyph = 160;  // in pixels; larger ones are scaled up from this size
// Dark text on a light ground looks thinner than it is: its edges get this much more weight.
constexpr float darkTextWeight = 0.1f;

// The four corners come from gl_VertexID alone. A quad is larger than its shape by a margin: one
// unit for soft edges, none for glyphs, and for shadows three times the softness plus the length
// of the offset, so softness 4 and offset (0, -3) give 15. Without CLIP, corners beyond the inner
// clip are moved onto its edge, and local moves along so that texture places and distances still
// fit. Colors leave here multiplied by their alpha.
constexpr auto vertexPart = R"(
layout(location = 0) in vec4 place;   // middle, half size
layout(location = 1) in vec4 axes;
layout(location = 2) in vec4 radii;
layout(location = 3) in vec4 detail;
layout(location = 4) in vec4 fill;
layout(location = 5) in vec4 fillBottom;
layout(location = 6) in vec4 border;
layout(location = 7) in vec3 numbers;  // border width, kind, clip

uniform mat4 surface;
uniform vec4 clips[192];

out vec4 place_;  // in the shape, in its texture
flat out vec4 form_;  // half size, border width, kind
flat out vec4 radii_;
flat out vec4 detail_;
flat out vec4 fill_;
flat out vec4 fillBottom_;
flat out vec4 border_;
#ifdef CLIP
out vec4 clipPlace_;
flat out vec4 clipHalf_;
flat out vec4 clipRadii1_;
flat out vec4 clipRadii2_;
#endif

void main() {
  int kind = int(numbers.y);
  float margin = kind == 2 ? 0.0 : kind == 3 ? detail.z * 3.0 + length(detail.xy) : 1.0;
  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
  vec2 local = corner * (place.zw + margin);
  vec2 at = place.xy + axes.xy * local.x + axes.zw * local.y;
  int clip = int(numbers.z) * 6;
#ifdef CLIP
  clipPlace_ = vec4(clips[clip + 1].xy + clips[clip].xy * at.x + clips[clip].zw * at.y,
                    clips[clip + 4].xy + clips[clip + 3].xy * at.x + clips[clip + 3].zw * at.y);
  clipHalf_ = vec4(clips[clip + 1].zw, clips[clip + 4].zw);
  clipRadii1_ = clips[clip + 2];
  clipRadii2_ = clips[clip + 5];
#else
  vec2 clipMiddle = -clips[clip + 4].xy, clipHalf = clips[clip + 4].zw;
  vec2 cut = clamp(at, clipMiddle - clipHalf, clipMiddle + clipHalf) - at;
  at += cut;
  local += vec2(dot(cut, axes.xy), dot(cut, axes.zw));
#endif
  gl_Position = surface * vec4(at, 0, 1);
  vec2 part = local / max(place.zw, vec2(1e-6)) * 0.5 + 0.5;
  place_ = vec4(local, detail.xy + detail.zw * part);
  form_ = vec4(place.zw, numbers.xy);
  radii_ = radii;
  detail_ = detail;
  fill_ = vec4(fill.rgb, 1) * fill.a;
  fillBottom_ = vec4(fillBottom.rgb, 1) * fillBottom.a;
  border_ = vec4(border.rgb, 1) * border.a;
}
)";

constexpr auto fragmentPart = R"(
in vec4 place_;
flat in vec4 form_;
flat in vec4 radii_;
flat in vec4 detail_;
flat in vec4 fill_;
flat in vec4 fillBottom_;
flat in vec4 border_;
#ifdef CLIP
in vec4 clipPlace_;
flat in vec4 clipHalf_;
flat in vec4 clipRadii1_;
flat in vec4 clipRadii2_;
#endif

uniform sampler2D glyphs;
#ifdef PICTURE
uniform sampler2D picture;
#endif
out vec4 color;

// From the edge of a box with rounded corners; negative inside.
float Distance(vec2 at, vec2 halfSize, vec4 radii) {
  vec2 side = at.x < 0.0 ? radii.xw : radii.yz;
  float radius = at.y > 0.0 ? side.x : side.y;
  vec2 beyond = abs(at) - halfSize + radius;
  return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

// The part of this pixel that lies in the box.
float Cover(vec2 at, vec2 halfSize, vec4 radii, float pixel) {
  vec2 overlap = min(at + 0.5 * pixel, halfSize) - max(at - 0.5 * pixel, -halfSize);
  overlap = clamp(overlap / pixel, 0.0, 1.0);
  float rounded = clamp(0.5 - Distance(at, halfSize, radii) / pixel, 0.0, 1.0);
  return min(overlap.x * overlap.y, rounded);
}

void main() {
  vec2 at = place_.xy;
  float pixel = 0.5 * (length(dFdx(at)) + length(dFdy(at)));
  int kind = int(form_.w);
  float outer = Cover(at, form_.xy, radii_, pixel);

  if (kind == 2) {
    float cover = texture(glyphs, place_.zw).r;
    color = fill_ * (cover + (1.0 - cover) * cover * radii_.x);
  } else if (kind == 3) {
    float away = Distance(at - detail_.xy, form_.xy, vec4(detail_.w)) / detail_.z;
    color = fill_ * (1.0 - outer) / (1.0 + exp(away * (1.5976 + 0.0706 * away * away)));
  } else {
    float width = form_.z;
    float inner = width > 0.0 ? Cover(at, form_.xy - width, max(radii_ - width, 0.0), pixel) : outer;
    vec4 inside = mix(fillBottom_, fill_, clamp(at.y / form_.y * 0.5 + 0.5, 0.0, 1.0));
#ifdef PICTURE
    if (kind == 1) inside *= texture(picture, place_.zw);
#endif
    color = inside * inner + border_ * (outer - inner);
  }
#ifdef CLIP
  color *= Cover(clipPlace_.xy, clipHalf_.xy, clipRadii1_, pixel) *
           Cover(clipPlace_.zw, clipHalf_.zw, clipRadii2_, pixel);
#endif
}
)";

bool IsUpright(Vec2 x, Vec2 y) { return x == Vec2(1, 0) && y == Vec2(0, 1); }

float SmallerOf(Vec2 pair) { return std::min(pair.x, pair.y); }

// Edges on whole pixels are sharp, and neighbours that share one leave no gap.
void Snap(float& middle, float& half) {
  const float from = std::round(middle - half);
  // A shape keeps at least one pixel: middle 10 and half 0.25 would round to 10 on both sides, and
  // become 10 to 11.
  const float to = std::max(std::round(middle + half), from + 1);
  middle = (from + to) / 2;
  half = (to - from) / 2;
}

// In space every move changes the size of a text, which isn't worth new glyphs each time.
float StepAbove(float size) { return std::exp2(std::ceil(std::log2(size) * 4) / 4); }

}  // namespace

// The order matters: Flush picks a shader by adding 1 for a picture and 2 for clipping.
FlatPainter::FlatPainter()
    : atlas_(std::make_unique<GlyphAtlas>()),
      shaders_{{{vertexPart, fragmentPart},
                {vertexPart, fragmentPart, "#define PICTURE"},
                {vertexPart, fragmentPart, "#define CLIP"},
                {vertexPart, fragmentPart, "#define CLIP\n#define PICTURE"}}} {}
// It is defined here, where GlyphAtlas is a complete type, as unique_ptr needs to delete it.
FlatPainter::~FlatPainter() = default;

void FlatPainter::Begin() {
  const Target target = ActiveTarget();
  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  glViewport(0, 0, target.width, target.height);
  Reset(target.width, target.height, false);
}
// Unlike Begin, this leaves framebuffer and viewport as the scene has set them.
void FlatPainter::BeginInScene(int width, int height) { Reset(width, height, true); }

void FlatPainter::Reset(int width, int height, bool isInScene) {
  width_ = width, height_ = height, isInScene_ = isInScene;
  batchCount_ = 0;
  // The first entries of both stacks stay for good, as the Pop functions leave the last one in
  // place. So back() is valid without a check.
  alphas_ = {1};
  clips_ = {{}};
  SetSurface(Mat4(1));
  surfaceIsScreen_ = true;
  plane_ = {};
}

void FlatPainter::SetSurface(const Mat4& toScreen) {
  // The waiting shapes are measured in the old surface's coordinates, so they have to be drawn
  // before it changes.
  Flush();
  surface_ = toScreen;
}

void FlatPainter::SetPlacement(const Mat4& toScreen) { plane_ = PlaneOf(toScreen); }

// Splits a placement into a surface, which the shader applies to the whole batch, and a plane,
// which is applied here to single shapes. This can change the surface and so flush what is
// waiting.
FlatPainter::Plane FlatPainter::PlaneOf(const Mat4& toScreen) {
  // Without perspective w is the same all over the plane, so dividing by it once is enough and the
  // screen itself can be the surface. In the scene a surface of its own is needed even then, as it
  // carries the depth.
  const bool isFlat = !isInScene_ && toScreen[0][3] == 0 && toScreen[1][3] == 0;
  Plane plane;
  if (isFlat) {
    if (!surfaceIsScreen_) SetSurface(Mat4(1));
    surfaceIsScreen_ = true;
    const float part = 1 / toScreen[3][3];
    plane.x = Vec2(toScreen[0]) * part;
    plane.y = Vec2(toScreen[1]) * part;
    plane.origin = Vec2(toScreen[3]) * part;
  } else {
    // The placements of one canvas in space lie in one plane, and only the first makes a surface.
    const auto within = [&]() -> std::optional<Plane> {
      if (surfaceIsScreen_) return std::nullopt;
      // Floats aren't exact enough here: the origin is a thousand times as long as the axes.
      const glm::dmat3x4 basis(surface_[0], surface_[1], surface_[3]);
      const glm::dmat4x3 across = glm::transpose(basis);
      const glm::dmat3 gram(across * basis);
      // Here the basis is nearly degenerate, as with a plane seen edge-on or scaled to nothing,
      // and can't be inverted reliably.
      if (std::abs(glm::determinant(gram)) < 1e-12) return std::nullopt;
      const glm::dmat3 inverse = glm::inverse(gram);
      glm::dvec3 parts[3];
      const int columns[] = {0, 1, 3};
      for (int i = 0; i < 3; ++i) {
        const glm::dvec4 wanted = toScreen[columns[i]];
        // Least squares: this gives the mix of the surface's two axes and origin that comes
        // closest to the wanted column. If a gap remains beyond rounding, the placement lies
        // outside the plane and needs a new surface.
        parts[i] = inverse * (across * wanted);
        if (glm::distance(basis * parts[i], wanted) > 1e-3f * glm::length(wanted) + 1e-4f) {
          return std::nullopt;
        }
      }
      return Plane{Vec2(parts[0]), Vec2(parts[1]), Vec2(parts[2])};
    }();
    if (within) {
      plane = *within;
    } else {
      const Vec4 origin = toScreen[3], x = toScreen[0];
      // This is how far the screen position moves per unit of x at the origin, by the quotient
      // rule for x / w. Dividing the surface's axes by that length makes one surface unit about
      // one pixel there. With a length of 2 the surface's axes are halved and the plane's are 2
      // long, so places stay the same while sizes of glyphs and edges are counted in pixels.
      const Vec2 step = (Vec2(x) * origin.w - Vec2(origin) * x.w) / (origin.w * origin.w);
      const float size = std::max(glm::length(step), 1e-6f);
      Mat4 surface = toScreen;
      surface[0] /= size, surface[1] /= size;
      SetSurface(surface);
      surfaceIsScreen_ = false;
      plane.x = {size, 0}, plane.y = {0, size};
    }
  }
  // The lower bound keeps the divisions by scale finite when a placement is squeezed to nothing.
  plane.scale = {std::max(glm::length(plane.x), 1e-6f), std::max(glm::length(plane.y), 1e-6f)};
  plane.isUpright =
      surfaceIsScreen_ && plane.x.y == 0 && plane.y.x == 0 && plane.x.x > 0 && plane.y.y > 0;
  return plane;
}

// Alphas multiply down the stack: 0.5 within 0.5 gives 0.25. Pack applies the top one, so shapes
// already added keep theirs.
void FlatPainter::PushAlpha(float alpha) { alphas_.push_back(alphas_.back() * alpha); }
void FlatPainter::PopAlpha() {
  if (alphas_.size() > 1) alphas_.pop_back();
}

FlatPainter::Shape FlatPainter::ShapeOf(const Rect& rect, Radii radii) const {
  Shape shape{};
  shape.center = plane_.Apply(rect.Center());
  shape.half = rect.Size() * plane_.scale / 2.f;
  shape.axes = Vec4(plane_.x / plane_.scale.x, plane_.y / plane_.scale.y);
  const float largest = SmallerOf(shape.half);
  // Radii end at half the shorter side: a box of 20 by 10 pixels can have 5 at most.
  shape.radii = glm::min(radii * SmallerOf(plane_.scale), Vec4(largest));
  // Discs keep their exact place and size: they grow and slide.
  const bool isDisc = shape.half.x == shape.half.y && shape.radii.x >= largest * 0.99f;
  if (plane_.isUpright && !isDisc) {
    Snap(shape.center.x, shape.half.x);
    Snap(shape.center.y, shape.half.y);
  }
  return shape;
}

namespace {

// The common part of two upright boxes with rounded corners, if it is such a box itself.
template <class Clip>
std::optional<Clip> Merge(const Clip& a, const Clip& b) {
  if (a.half.x >= unbounded) return b;
  if (b.half.x >= unbounded) return a;
  if (!IsUpright(a.x, a.y) || !IsUpright(b.x, b.y)) return std::nullopt;
  // For an upright clip the origin is its negated middle, so these are the lower left and upper
  // right edges. If the boxes don't meet, high is raised to low, and the result is empty instead
  // of having a negative size.
  const Vec2 low = glm::max(-a.origin - a.half, -b.origin - b.half);
  const Vec2 high = glm::max(low, glm::min(-a.origin + a.half, -b.origin + b.half));
  Clip merged;
  merged.x = {1, 0}, merged.y = {0, 1};
  merged.origin = (low + high) / -2.f;
  merged.half = (high - low) / 2.f;
  // The same order as the radii, from the top left clockwise.
  const Vec2 corners[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
  for (int i = 0; i < 4; ++i) {
    for (const Clip* clip : {&a, &b}) {
      const float radius = clip->radii[i];
      // How far this corner of the common part lies beyond the clip's edges, with both axes turned
      // outwards; negative is inside. Within half a pixel of the clip's own corner it takes over
      // that radius. Elsewhere the rounding must not reach it: with radius 10, (-4, -4) is 8.5
      // from the middle of the arc and fits, while (-2, -2) is 11.3 away and prevents the merge.
      const Vec2 away =
          ((merged.half * corners[i] - merged.origin + clip->origin) * corners[i]) - clip->half;
      if (away.x > -0.5f && away.y > -0.5f) {
        merged.radii[i] = std::max(merged.radii[i], radius);
      } else if (away.x > -radius && away.y > -radius && glm::length(away + radius) > radius) {
        return std::nullopt;  // it would cut off a corner that is no corner of its own
      }
    }
  }
  return merged;
}

}  // namespace

void FlatPainter::PushClip(const Rect& rect, Radii radii) {
  const Shape shape = ShapeOf(rect, radii);
  const glm::mat2 axes(Vec2(shape.axes), Vec2(shape.axes.z, shape.axes.w));
  const glm::mat2 inverse = glm::inverse(axes);
  // A clip holds the way from the surface into its own box, the inverse of a shape's axes and
  // center. It is fixed at this moment, so a later placement on the same surface doesn't move it.
  const Clip added{inverse[0], inverse[1], -(inverse * shape.center), shape.half, shape.radii};
  ClipPair pair = clips_.back();
  if (const auto merged = Merge(pair.inner, added)) {
    pair.inner = *merged;
  } else {
    // The shader knows two clips. If the new one can't be merged into the inner one, the inner one
    // moves outwards and is merged there; if that fails as well, it takes the place of the former
    // outer one.
    pair.outer = Merge(pair.outer, pair.inner).value_or(pair.inner);
    pair.inner = added;
  }
  clips_.push_back(pair);
  clipNumber_ = -1;
}

void FlatPainter::PopClip() {
  if (clips_.size() > 1) clips_.pop_back();
  clipNumber_ = -1;
}

int FlatPainter::ClipNumber() {
  if (clipNumber_ >= 0) return clipNumber_;
  std::vector<Vec4> wanted;
  // The outer clip comes first: the shader without CLIP cuts at the second half of an entry, the
  // inner one.
  for (const Clip* clip : {&clips_.back().outer, &clips_.back().inner}) {
    wanted.insert(wanted.end(),
                  {Vec4(clip->x, clip->y), Vec4(clip->origin, clip->half), clip->radii});
  }
  // A clip that was left and entered again within a batch finds its former entry instead of using
  // up another.
  for (size_t i = 0; i < batchClips_.size(); i += vectorsPerClip) {
    if (std::equal(wanted.begin(), wanted.end(), batchClips_.begin() + static_cast<long>(i))) {
      return clipNumber_ = static_cast<int>(i / vectorsPerClip);
    }
  }
  if (batchClips_.size() == maxClips * vectorsPerClip) Flush();
  clipNumber_ = static_cast<int>(batchClips_.size() / vectorsPerClip);
  batchClips_.insert(batchClips_.end(), wanted.begin(), wanted.end());
  return clipNumber_;
}

uint32_t FlatPainter::Pack(const Color& color) const {
  const auto byte = [](float value) {
    return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
  };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 |
         byte(color.a * alphas_.back()) << 24;
}

// Upright shapes are simply cut at the edges of an upright clip; the rest is up to the shader.
void FlatPainter::Add(Shape shape) {
  const ClipPair& clip = clips_.back();
  const bool isCut = clip.outer.half.x >= unbounded && IsUpright(clip.inner.x, clip.inner.y) &&
                     clip.inner.radii == Radii(0) && shape.axes == Vec4(1, 0, 0, 1);
  // A single shape of this sort makes the whole batch use the slower shader with CLIP, which tests
  // both clips at each pixel.
  if (!isCut && clip.inner.half.x < unbounded) needsClip_ = true;
  shape.clip = static_cast<float>(ClipNumber());
  shapes_.push_back(shape);
}

void FlatPainter::Box(const Rect& rect, const BoxStyle& style) {
  if (rect.width <= 0 || rect.height <= 0) return;
  Shape shape = ShapeOf(rect, style.radii);
  const float scale = SmallerOf(plane_.scale);
  if (style.shadow.a > 0 && style.shadowBlur > 0) {
    Shape shadow = shape;
    const float softness = style.shadowBlur * scale / 2;
    // Blurring rounds the corners, too.
    const float radius =
        std::min(glm::length(Vec2(shape.radii.x, softness)), SmallerOf(shape.half));
    // The shadow keeps the box's center and size; the shader needs both to spare the ground under
    // the box. The offset travels separately, along with softness and radius. A blur of 8 at scale
    // 1 gives a softness of 4.
    shadow.detail = Vec4(style.shadowOffset * plane_.scale, softness, radius);
    shadow.fill = Pack(style.shadow);
    shadow.kind = ShadowKind;
    Add(shadow);
  }
  shape.fill = Pack(style.fill);
  // A bottom color without alpha means no gradient.
  shape.fillBottom = style.fillBottom.a > 0 ? Pack(style.fillBottom) : shape.fill;
  if (style.borderWidth > 0 && style.border.a > 0) {
    shape.border = Pack(style.border);
    const float width = style.borderWidth * scale;
    // Upright borders are whole pixels wide, and at least one: 0.3 becomes 1, 2.4 becomes 2.
    shape.borderWidth = plane_.isUpright ? std::max(1.f, std::round(width)) : width;
  }
  shape.kind = BoxKind;
  // The top byte is the alpha, so this skips a box in which fill, gradient and border are all
  // invisible.
  if ((shape.fill | shape.fillBottom | shape.border) >> 24) Add(shape);
}

void FlatPainter::UsePicture(const Texture* texture) {
  // A batch has room for one picture. Boxes and glyphs don't use it and can share the batch. Just
  // a pointer is kept, so the texture has to live until the next Flush.
  if (picture_ && picture_ != texture) Flush();
  picture_ = texture;
}

void FlatPainter::Picture(const Rect& rect, const Texture& texture, const Rect& uv,
                          const Color& color, Radii radii) {
  if (rect.width <= 0 || rect.height <= 0) return;
  UsePicture(&texture);
  Shape shape = ShapeOf(rect, radii);
  shape.detail = {uv.x, uv.y, uv.width, uv.height};
  shape.fill = shape.fillBottom = Pack(color);
  shape.kind = PictureKind;
  if (shape.fill >> 24) Add(shape);
}

void FlatPainter::Line(Vec2 from, Vec2 to, float width, const Color& color) {
  const Vec2 start = plane_.Apply(from), end = plane_.Apply(to);
  const float length = glm::distance(start, end);
  if (length <= 0) return;
  // A line is a narrow box whose x axis runs along it. From (0, 0) to (30, 40) the length is 50,
  // along is (0.6, 0.8) and the half length 25. A length of zero has returned before this
  // division.
  const Vec2 along = (end - start) / length;
  Shape shape{};
  shape.center = (start + end) / 2.f;
  shape.half = {length / 2, width * SmallerOf(plane_.scale) / 2};
  shape.axes = {along.x, along.y, -along.y, along.x};
  shape.fill = shape.fillBottom = Pack(color);
  if (shape.fill >> 24) Add(shape);
}

void FlatPainter::AddBars(const TextLayout& layout, Vec2 topLeft, const Color& color, bool behind) {
  for (const TextLayout::Bar& bar : layout.bars) {
    if (bar.behind != behind) continue;
    // The layout measures downwards from topLeft, while y runs upwards here.
    const Rect rect{topLeft.x + bar.rect.x, topLeft.y - bar.rect.Top(), bar.rect.width,
                    bar.rect.height};
    BoxStyle style;
    style.fill = bar.color.a > 0 ? bar.color : color;
    style.radii = Radii(behind ? 3 : 0);
    Box(rect, style);
  }
}

void FlatPainter::Text(const TextLayout& layout, Vec2 topLeft, const Color& color) {
  // Bars marked as behind are added before the glyphs and the others after them, since the order
  // of adding is the order of painting.
  AddBars(layout, topLeft, color, true);
  const float scale = std::max(plane_.scale.x, plane_.scale.y);
  Shape shape{};
  shape.axes = Vec4(plane_.x / plane_.scale.x, plane_.y / plane_.scale.y);
  shape.kind = GlyphKind;
  constexpr float texel = 1.f / GlyphAtlas::size;
  for (const TextLayout::Glyph& glyph : layout.glyphs) {
    const Color own = glyph.color.a > 0 ? glyph.color : color;
    shape.fill = Pack(own.WithAlpha(own.a * glyph.alpha));
    if (!(shape.fill >> 24)) continue;
    const float brightness = 0.3f * own.r + 0.59f * own.g + 0.11f * own.b;
    // White text gets no extra weight, black text the full 0.1.
    shape.radii.x = darkTextWeight * (1 - brightness);

    const float wantedSize = glyph.size * scale;
    const float size =
        std::min(plane_.isUpright ? wantedSize : StepAbove(wantedSize), largestGlyph);
    // What is left for the quad to scale. Upright text of 320 pixels uses glyphs of 160, enlarged
    // 2 times; slanted text of 20 takes the next step, 22.6, shrunk to 0.88.
    const float enlarged = wantedSize / size;
    Vec2 origin = plane_.Apply({topLeft.x + glyph.position.x, topLeft.y - glyph.position.y});
    int quarter = 0;
    if (plane_.isUpright && enlarged == 1) {  // on whole pixels upwards, on quarters to the right
      // An x of 10.3 becomes 41 quarters: pixel 10 and quarter 1. With 10.9 it is 44 quarters,
      // which gives pixel 11 and quarter 0.
      const float quarters = std::round(origin.x * 4);
      origin = {std::floor(quarters / 4), std::round(origin.y)};
      quarter = static_cast<int>(quarters - origin.x * 4);
    }
    const GlyphAtlas::Place* place = atlas_->Find(glyph, size, quarter);
    if (!place) {
      // The waiting shapes refer to places in the atlas as it is now, so they have to be drawn
      // before it is cleared.
      Flush();
      atlas_->Clear();
      place = atlas_->Find(glyph, size, quarter);
    }
    if (!place || place->width == 0) continue;
    shape.half = Vec2(place->width, place->height) * (enlarged / 2);
    // Left and top lead from the origin to the glyph's upper left corner, and half its size leads
    // right and down to the middle. With left 1, top 12 and a size of 8 by 12 that is (5, 6).
    const Vec2 middle = Vec2(place->left, place->top) * enlarged + shape.half * Vec2(1, -1);
    shape.center =
        origin + Vec2(shape.axes) * middle.x + Vec2(shape.axes.z, shape.axes.w) * middle.y;
    // The shader counts upwards from the lower edge, so this starts at the glyph's last row and
    // has a negative height.
    shape.detail = Vec4(place->x, place->y + place->height, place->width, -place->height) * texel;
    Add(shape);
  }
  AddBars(layout, topLeft, color, false);
}

void FlatPainter::Flush() {
  // Clip numbers count within batchClips_, which is emptied here, so the next shape has to look
  // its own up again.
  clipNumber_ = -1;
  if (shapes_.empty()) {
    picture_ = nullptr;
    batchClips_.clear();
    return;
  }
  ++batchCount_;
  Shader& shader = shaders_[(picture_ ? 1 : 0) + (needsClip_ ? 2 : 0)];
  // The order of the names gives glyphs unit 0 and picture unit 1, which the two bindings below
  // rely on.
  shader.Use({"glyphs", "picture"});
  if (picture_) BindTexture(1, *picture_);
  atlas_->Bind(0);
  // Turns pixels into clip space: at a width of 800, x = 400 becomes 0. In the scene, depth is
  // stretched from 0..1 to -1..1; otherwise it is 0.
  const Mat4 toClipSpace(Vec4(2.f / static_cast<float>(width_), 0, 0, 0),
                         Vec4(0, 2.f / static_cast<float>(height_), 0, 0),
                         Vec4(0, 0, isInScene_ ? 2 : 0, 0), Vec4(-1, -1, isInScene_ ? -1 : 0, 1));
  const Mat4 surface = toClipSpace * surface_;
  glUniformMatrix4fv(shader.Find("surface"), 1, GL_FALSE, &surface[0][0]);
  // There is at least one clip here, because Add asks for a ClipNumber before it appends a shape.
  glUniform4fv(shader.Find("clips"), static_cast<GLsizei>(batchClips_.size()), &batchClips_[0][0]);

  const bool isNew = vertices_.IsMissing();
  glBindVertexArray(vertices_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, buffer_.Get());
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(shapes_.size() * sizeof(Shape)),
               shapes_.data(), GL_STREAM_DRAW);
  if (isNew) {
    const auto attribute = [](GLuint place, int count, GLenum type, size_t offset) {
      glEnableVertexAttribArray(place);
      // These advance once per shape, not per corner, so the four corners of a quad see the same
      // values.
      glVertexAttribDivisor(place, 1);
      glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Shape),
                            reinterpret_cast<const void*>(offset));
    };
    attribute(0, 4, GL_FLOAT, offsetof(Shape, center));
    attribute(1, 4, GL_FLOAT, offsetof(Shape, axes));
    attribute(2, 4, GL_FLOAT, offsetof(Shape, radii));
    attribute(3, 4, GL_FLOAT, offsetof(Shape, detail));
    attribute(4, 4, GL_UNSIGNED_BYTE, offsetof(Shape, fill));
    attribute(5, 4, GL_UNSIGNED_BYTE, offsetof(Shape, fillBottom));
    attribute(6, 4, GL_UNSIGNED_BYTE, offsetof(Shape, border));
    // Reads three floats in a row, so borderWidth, kind and clip have to stay neighbours in Shape.
    // The same goes for center and half at place 0.
    attribute(7, 3, GL_FLOAT, offsetof(Shape, borderWidth));
  }
  glEnable(GL_BLEND);
  // The shaders give colors already multiplied by alpha, so the source isn't multiplied again.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_CULL_FACE);
  // Shapes in the scene are hidden by what is nearer but leave no depth themselves, so those in
  // one plane can overlap in the order of painting.
  glDepthMask(GL_FALSE);
  (isInScene_ ? glEnable : glDisable)(GL_DEPTH_TEST);
  glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(shapes_.size()));
  glBindVertexArray(0);
  shapes_.clear();
  batchClips_.clear();
  picture_ = nullptr;
  needsClip_ = false;
}
