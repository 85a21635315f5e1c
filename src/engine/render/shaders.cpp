/*
 * Holds the GLSL text for drawing the 3D scene and joins vertex parts with fragment parts into
 * shaders. Meshes share one vertex part, meshPart, whose preprocessor switches add an outline or a
 * place in the shadow map, and its outputs feed the depth, skin, flat and oval parts. The fixed
 * pairs are made together in the constructor, while Skin builds its variants on request, by
 * putting definitions before the same two texts, and keeps them for later calls. Get hands out one
 * shared set.
 */
#include "engine/render/shaders.h"

namespace {

// A triangle that covers the whole viewport, without any vertices.
constexpr auto everywhere = R"(
out vec2 place;
void main() {
  place = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
  gl_Position = vec4(place * 2.0 - 1.0, 0, 1);
}
)";

// In the visible part place.y runs from 0 at the bottom to 1 at the top. The noise stays within
// half a step of an 8-bit channel and is added after the colour has been multiplied by its alpha.
constexpr auto backgroundPart = R"(
in vec2 place;
uniform vec4 top, bottom;
out vec4 color;
void main() {
  // A little noise hides the steps between neighbouring colours.
  float noise = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) - 0.5;
  color = mix(bottom, top, place.y);
  color = vec4(color.rgb * color.a + noise / 255.0, color.a);
}
)";

// Copies texel for pixel without filtering, so the picture has to match the viewport in size and
// the viewport has to start at the window's origin.
constexpr auto finishPart = R"(
uniform sampler2D picture;
out vec4 color;
void main() { color = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); }
)";

// SHADOW takes the numbers of SceneShaders::Shadow: 0 for none, 1 to sample here at each corner, 2
// to pass the place on to the fragment part. The position is invariant so that different programs
// get the same depth for the same corner. An outline is pushed out in pixels: with a half viewport
// of 500 pixels and a width of 2 the shift is 2 / 500 = 0.004, times w to survive the perspective
// division. The 1e-6 keeps normalize from dividing by zero where a normal points straight at the
// eye.
constexpr auto meshPart = R"(
#ifndef SHADOW
#define SHADOW 0
#endif
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 skin;
layout(location = 3) in vec2 texturePlace;

uniform mat4 toWorld, toClip, toShadow;
uniform vec4 outline;  // pixels of the viewport's halves, width in pixels
uniform vec2 textureOffset;
uniform vec3 shadowLamp;  // towards it

out vec3 normal_;
out vec4 skin_;
out vec2 texturePlace_;
#if SHADOW == 1
out float lit_;
uniform mediump sampler2DShadow shadow;
uniform float shadowStep;
#elif SHADOW == 2
out vec3 shadowPlace_;
#endif

invariant gl_Position;

void main() {
  vec4 world = toWorld * vec4(position, 1);
  gl_Position = toClip * world;
  normal_ = mat3(toWorld) * normal.xyz;
#ifdef OUTLINE
  vec2 away = (toClip * vec4(normal_, 0)).xy * outline.xy;
  gl_Position.xy += normalize(away + 1e-6) / outline.xy * outline.z * gl_Position.w;
#endif
  skin_ = skin;
  texturePlace_ = texturePlace + textureOffset;
#if SHADOW > 0
  // Asked a little before the surface, more where it lies askew to the lamp, so that the simpler
  // shape that casts the shadow doesn't stain it.
  vec3 outward = normalize(normal_);
  float askew = 1.0 - clamp(dot(outward, shadowLamp), 0.0, 1.0);
  vec3 place = (toShadow * vec4(world.xyz + outward * (0.25 + askew), 1)).xyz;
#endif
#if SHADOW == 1
  lit_ = 0.0;
  for (int i = 0; i < 16; ++i) {
    vec2 aside = (vec2(i & 3, i >> 2) - 1.5) * shadowStep;
    lit_ += texture(shadow, vec3(place.xy + aside, place.z)) / 16.0;
  }
#elif SHADOW == 2
  shadowPlace_ = place;
#endif
}
)";

// Writes no colour; the depth that the rasterizer stores is the whole result.
constexpr auto depthPart = R"(
void main() {}
)";

// Only the first lamp is dimmed by cast shadows, as direct is replaced by deep after the first
// turn of the loop, so the lamp that the shadow map was drawn for must come first. Full shadow
// still leaves 0.72 of its light. An open of 0.5 gives a deep of about (0.58, 0.49, 0.46), which
// is the shift to red; an occlusion of 0 turns this off. Squaring the picture roughly undoes its
// gamma, and the last curve keeps 0 and 1 and takes 0.25 to about 0.53.
constexpr auto skinPart = R"(
in vec3 normal_;
in vec4 skin_;
in vec2 texturePlace_;
#if SHADOW == 1
in float lit_;
#else
in vec3 shadowPlace_;
#endif

uniform vec3 lampDirections[4];
uniform vec3 lampColors[4];
uniform vec3 lampReaches[4];  // how far around an edge each colour reaches
uniform float occlusion;
uniform vec4 tint, highlight;  // the tint is linear
uniform mediump sampler2DShadow shadow;
uniform float shadowStep;
#ifdef PICTURE
uniform sampler2D picture;
#endif
out vec4 color;

float Lit() {
#if SHADOW == 0
  return 1.0;
#elif SHADOW == 1
  return lit_;
#else
  float lit = 0.0;
  for (int i = 0; i < 4; ++i) {
    vec2 aside = (vec2(i & 1, i >> 1) - 0.5) * shadowStep;
    lit += texture(shadow, vec3(shadowPlace_.xy + aside, shadowPlace_.z));
  }
  return lit * 0.25;
#endif
}

void main() {
  vec3 normal = normalize(normal_);
  // In folds and at the edge of shadows light turns red: it has gone through the skin.
  float open = mix(1.0, skin_.a, occlusion);
  vec3 deep = open * (1.0 + (1.0 - open) * vec3(0.33, -0.05, -0.17));
  vec3 light = mix(vec3(0.17, 0.14, 0.13), vec3(0.27, 0.27, 0.28), normal.y * 0.5 + 0.5) * deep * deep;
  // Cast shadows are light: points and lines lie in them, too.
  vec3 direct = (0.72 + 0.28 * Lit()) * (0.4 + 0.6 * deep);
  for (int i = 0; i < LAMPS; ++i) {
    light += lampColors[i] * max(dot(normal, lampDirections[i]) + lampReaches[i], 0.0) * direct;
    direct = deep;
  }
  vec3 surface = skin_.rgb * tint.rgb;
#ifdef PICTURE
  vec3 picked = texture(picture, texturePlace_).rgb;
  surface *= picked * picked;
#endif
  // As good as a power of 1 / 2.2, and quick.
  vec3 seen = min(surface * light, 1.0);
  seen = sqrt(seen) * 1.138 - seen * 0.138;
  seen = mix(seen, highlight.rgb, highlight.a);
  color = vec4(seen * tint.a, tint.a);
}
)";

// The tint is multiplied by its alpha before the picture is applied, so the result stays
// premultiplied only if the picture's colours are premultiplied too.
constexpr auto flatPart = R"(
in vec2 texturePlace_;
uniform vec4 tint, highlight;
uniform sampler2D picture;
uniform float hasPicture;
out vec4 color;
void main() {
  color = vec4(mix(tint.rgb, highlight.rgb, highlight.a), 1) * tint.a;
  if (hasPicture > 0.0) color *= texture(picture, texturePlace_);
}
)";

// Fades from 1 in the middle to 0 at the rim: halfway out it is (1 - 0.25) squared, about 0.56.
// The max keeps the corners of the square empty.
constexpr auto ovalPart = R"(
in vec2 texturePlace_;
uniform vec4 tint;
out vec4 color;
void main() {
  vec2 at = texturePlace_ * 2.0 - 1.0;
  float inside = max(1.0 - dot(at, at), 0.0);
  color = vec4(tint.rgb, 1) * tint.a * inside * inside;
}
)";

constexpr auto markerPart = R"(
layout(location = 0) in vec4 place;
layout(location = 1) in vec2 at;       // pixels from the middle
layout(location = 2) in vec4 radii;    // of the white middle, the disc, its casing, the halo
layout(location = 3) in vec4 fill;
layout(location = 4) in vec4 casing;
layout(location = 5) in vec4 halo;
out vec2 at_;
flat out vec4 radii_, fill_, casing_, halo_;
void main() {
  gl_Position = place;
  at_ = at, radii_ = radii, fill_ = fill, casing_ = casing, halo_ = halo;
}
)";

// Disc blurs an edge over one pixel: for a radius of 5 it gives 1 at 4.5, 0.5 at 5 and 0 at 5.5. A
// radius of 0 would still give 0.5 in the very middle, hence the test before the white middle is
// drawn. Casing and halo fill just what the inner discs leave over, so the layers add up without
// overlapping.
constexpr auto discPart = R"(
in vec2 at_;
flat in vec4 radii_, fill_, casing_, halo_;
out vec4 color;

float Disc(float radius, float away) { return clamp(radius - away + 0.5, 0.0, 1.0); }

void main() {
  float away = length(at_);
  float outer = Disc(radii_.z, away), disc = Disc(radii_.y, away);
  float middle = radii_.x > 0.0 ? Disc(radii_.x, away) : 0.0;
  vec4 fill = vec4(mix(fill_.rgb, vec3(1), middle), 1) * fill_.a;
  color = fill * disc + vec4(casing_.rgb, 1) * casing_.a * (outer - disc);
  color += vec4(halo_.rgb, 1) * halo_.a * Disc(radii_.w, away) * (1.0 - outer);
}
)";

constexpr auto linePart = R"(
layout(location = 0) in vec4 place;
layout(location = 1) in vec3 across;  // pixels from the middle, half width, the same with casing
layout(location = 2) in vec4 fill;
layout(location = 3) in vec4 casing;
out vec3 across_;
out vec4 fill_;
flat out vec4 casing_;
void main() {
  gl_Position = place;
  across_ = across, fill_ = fill, casing_ = casing;
}
)";

// Lines thinner than a pixel grow fainter instead of vanishing: with a half width of 0.2, the
// cover is held to 0.4, where the edge formula alone would give 0.7. The casing is also multiplied
// by the fill's alpha, so both fade together along the line.
constexpr auto strokePart = R"(
in vec3 across_;
in vec4 fill_;
flat in vec4 casing_;
out vec4 color;
void main() {
  float away = abs(across_.x);
  float inner = min(clamp(across_.y - away + 0.5, 0.0, 1.0), across_.y * 2.0);
  float outer = clamp(across_.z - away + 0.5, 0.0, 1.0);
  color = vec4(fill_.rgb, 1) * fill_.a * inner;
  color += vec4(casing_.rgb, 1) * casing_.a * fill_.a * max(outer - inner, 0.0);
}
)";

}  // namespace

SceneShaders::SceneShaders()
    : background(everywhere, backgroundPart),
      finish(everywhere, finishPart),
      depth(meshPart, depthPart),
      flat(meshPart, flatPart),
      outline(meshPart, flatPart, "#define OUTLINE"),
      ovalShadow(meshPart, ovalPart),
      marker(markerPart, discPart),
      line(linePart, strokePart) {}

// The number of lamps may be at most 4, the length of the lamp arrays in skinPart.
Shader& SceneShaders::Skin(Shadow shadow, bool withPicture, size_t lamps) {
  const auto kind = static_cast<size_t>(shadow);
  // Shadow kind and picture together give 0 to 5, so steps of 6 keep the numbers of different lamp
  // counts apart: 3 lamps, OfPixels and a picture make 18 + 4 + 1 = 23. Another shadow kind would
  // need a larger step.
  const size_t number = lamps * 6 + kind * 2 + (withPicture ? 1 : 0);
  // The first request for a number puts an empty pointer here. The shaders live behind pointers,
  // so references given out earlier stay valid when the map grows.
  auto& shader = skins_[number];
  if (!shader) {
    std::string definitions = "#define LAMPS " + std::to_string(lamps) + "\n";
    definitions += "#define SHADOW " + std::to_string(kind) + "\n";
    // PICTURE is tested with #ifdef, so it must be left out altogether, not defined as 0.
    if (withPicture) definitions += "#define PICTURE\n";
    shader = std::make_unique<Shader>(meshPart, skinPart, definitions);
  }
  return *shader;
}

SceneShaders& SceneShaders::Get() {
  static SceneShaders shaders;
  return shaders;
}
