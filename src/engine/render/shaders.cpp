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

constexpr auto finishPart = R"(
uniform sampler2D picture;
out vec4 color;
void main() { color = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); }
)";

constexpr auto meshPart = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 skin;
layout(location = 3) in vec2 texturePlace;

uniform mat4 toWorld, toClip, toShadow;
uniform vec4 outline;  // pixels of the viewport's halves, width in pixels
uniform vec2 textureOffset;

out vec3 normal_;
out vec4 skin_;
out vec3 shadowPlace_;
out vec2 texturePlace_;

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
  shadowPlace_ = (toShadow * vec4(world.xyz + normalize(normal_) * 0.25, 1)).xyz;
}
)";

constexpr auto depthPart = R"(
void main() {}
)";

constexpr auto skinPart = R"(
in vec3 normal_;
in vec4 skin_;
in vec3 shadowPlace_;
in vec2 texturePlace_;

uniform vec3 lampDirections[4];
uniform vec3 lampColors[4];
uniform vec3 lampReaches[4];  // how far around an edge each colour reaches
uniform float occlusion;
uniform vec4 tint, highlight;  // the tint is linear
uniform mediump sampler2DShadow shadow;
uniform sampler2D picture;
uniform float shadowStep;  // 0: no shadow
uniform float hasPicture;
out vec4 color;

float Lit() {
  if (shadowStep == 0.0) return 1.0;
  float lit = 0.0;
  for (int i = 0; i < 4; ++i) {
    vec2 aside = vec2(i & 1, i >> 1) * 2.0 - 1.0;
    aside = vec2(aside.x * 0.92 - aside.y * 0.38, aside.x * 0.38 + aside.y * 0.92);
    lit += texture(shadow, vec3(shadowPlace_.xy + aside * shadowStep, shadowPlace_.z));
  }
  return lit * 0.25;
}

void main() {
  vec3 normal = normalize(normal_);
  // In folds and at the edge of shadows light turns red: it has gone through the skin.
  float open = mix(1.0, skin_.a, occlusion);
  vec3 deep = open * (1.0 + (1.0 - open) * vec3(0.33, -0.05, -0.17));
  vec3 light = mix(vec3(0.20, 0.17, 0.16), vec3(0.36, 0.38, 0.42), normal.y * 0.5 + 0.5) * deep * deep;
  vec3 direct = (0.15 + 0.85 * Lit()) * (0.4 + 0.6 * deep);
  for (int i = 0; i < 4; ++i) {
    vec3 reach = lampReaches[i];
    light += lampColors[i] * max((dot(normal, lampDirections[i]) + reach) / (1.0 + reach), 0.0) * direct;
    direct = deep;
  }
  vec3 surface = skin_.rgb * tint.rgb;
  if (hasPicture > 0.0) {
    vec3 picked = texture(picture, texturePlace_).rgb;
    surface *= picked * picked;
  }
  vec3 seen = pow(min(surface * light, 1.0), vec3(1.0 / 2.2));
  seen = mix(seen, highlight.rgb, highlight.a);
  color = vec4(seen * tint.a, tint.a);
}
)";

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

// Discs keep their size on the screen. They stand a little before their surface, so that it doesn't
// cut them, and vanish where it turns away.
constexpr auto markerPart = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 outward;
layout(location = 2) in vec4 fill;
layout(location = 3) in vec4 casing;
layout(location = 4) in vec4 highlight;
layout(location = 5) in vec4 sizes;  // in the scene, smallest, largest, scale

uniform mat4 toClip;
uniform vec4 eye;      // w: 0 for a parallel view, whose direction it then is
uniform vec4 pixels;   // halves of the target, pixels for a centimetre at a distance of one, a unit

out vec2 at_;
flat out vec4 fill_, casing_, halo_;
flat out vec4 radii_;  // white middle, disc, its casing, halo

void main() {
  vec3 toEye = eye.w > 0.0 ? eye.xyz - position : eye.xyz;
  float distance = eye.w > 0.0 ? length(toEye) : 1.0;
  toEye = normalize(toEye);
  float unit = pixels.w;
  float diameter = clamp(sizes.x * pixels.z / distance, sizes.y * unit, sizes.z * unit) * sizes.w;
  float chosen = highlight.a;
  float radius = mix(diameter, 20.0 * unit, chosen) * 0.5;
  float edge = clamp(diameter * 0.2, unit, 2.0 * unit);
  float halo = mix(radius, 19.0 * unit, chosen);
  radii_ = vec4(4.0 * unit * chosen, radius, radius + mix(edge, 2.0 * unit, chosen), halo);

  float facing = smoothstep(-0.2, 0.05, dot(outward, toEye));
  fill_ = vec4(mix(fill.rgb, highlight.rgb, chosen), mix(fill.a, 1.0, chosen) * facing);
  casing_ = vec4(casing.rgb, fill_.a * casing.a);
  halo_ = vec4(highlight.rgb, 0.2 * chosen * facing);

  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
  at_ = corner * (max(radii_.z, halo) + 1.0);
  vec4 place = toClip * vec4(position + toEye * BIAS, 1);
  place.xy += at_ / pixels.xy * place.w;
  gl_Position = facing > 0.0 ? place : vec4(2, 2, 2, 1);
}
)";

constexpr auto discPart = R"(
in vec2 at_;
flat in vec4 fill_, casing_, halo_;
flat in vec4 radii_;
out vec4 color;

float Disc(float radius, float away) { return clamp(radius - away + 0.5, 0.0, 1.0); }

void main() {
  float away = length(at_);
  float outer = Disc(radii_.z, away), disc = Disc(radii_.y, away);
  float middle = radii_.x > 0.0 ? Disc(radii_.x, away) : 0.0;
  vec4 fill = vec4(mix(fill_.rgb, vec3(1), middle), 1) * fill_.a;
  color = fill * disc + vec4(casing_.rgb, 1) * casing_.a * (outer - disc);
  color += vec4(halo_.rgb, 1) * halo_.a * Disc(radii_.w, away) * (1.0 - outer);
#ifdef DEPTH
  if (color.a < 0.5) discard;
#endif
}
)";

// One instance for each stretch between two points. It knows the points before and after it, so
// that neighbours meet in the same corners.
constexpr auto linePart = R"(
layout(location = 0) in vec4 before;  // place, width
layout(location = 1) in vec4 from;
layout(location = 2) in vec4 to;
layout(location = 3) in vec4 after;
layout(location = 4) in vec3 outwardFrom;
layout(location = 5) in vec3 outwardTo;
layout(location = 6) in vec4 fillFrom;
layout(location = 7) in vec4 fillTo;
layout(location = 8) in vec4 casing;
layout(location = 9) in vec4 sizes;  // smallest, largest, casing, 0 for the last point of a piece

uniform mat4 toClip;
uniform vec4 eye;
uniform vec4 pixels;

out vec3 across_;  // pixels from the middle, half width, half width with casing
out vec4 fill_;
flat out vec4 casing_;

vec3 ToEye(vec3 place) { return eye.w > 0.0 ? eye.xyz - place : eye.xyz; }
vec4 Project(vec3 place) { return toClip * vec4(place + normalize(ToEye(place)) * BIAS, 1); }
vec2 Pixel(vec4 place) { return place.xy / max(place.w, 1e-4) * pixels.xy; }
vec2 Direction(vec2 way, vec2 other) {
  float size = length(way);
  return size > 1e-3 ? way / size : other;
}

void main() {
  bool atEnd = (gl_VertexID & 1) == 1;
  float side = float(gl_VertexID >> 1) * 2.0 - 1.0;
  vec4 point = atEnd ? to : from;
  vec4 place = Project(point.xyz);
  vec2 a = Pixel(Project(from.xyz)), b = Pixel(Project(to.xyz));
  vec2 along = Direction(b - a, vec2(1, 0));
  vec2 next = atEnd ? Direction(Pixel(Project(after.xyz)) - b, along)
                    : Direction(a - Pixel(Project(before.xyz)), along);
  vec2 middle = Direction(along + next, along);
  vec2 normal = vec2(-middle.y, middle.x);
  float stretch = 1.0 / max(dot(normal, vec2(-along.y, along.x)), 0.5);

  vec3 toEye = ToEye(point.xyz);
  float distance = eye.w > 0.0 ? length(toEye) : 1.0;
  float unit = pixels.w, width = point.w * pixels.z / distance;
  if (sizes.y > 0.0) width = clamp(width, sizes.x * unit, sizes.y * unit);
  float reach = width * 0.5 + (casing.a > 0.0 ? sizes.z * unit : 0.0);
  across_ = vec3(side * (reach + 1.0), width * 0.5, reach);

  vec3 outward = atEnd ? outwardTo : outwardFrom;
  float facing = outward == vec3(0) ? 1.0 : smoothstep(-0.35, -0.1, dot(outward, normalize(toEye)));
  fill_ = (atEnd ? fillTo : fillFrom) * vec4(1, 1, 1, facing);
  casing_ = casing;
  place.xy += normal * stretch * across_.x / pixels.xy * place.w;
  gl_Position = sizes.w > 0.0 ? place : vec4(2, 2, 2, 1);
}
)";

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
#ifdef DEPTH
  if (color.a < 0.5) discard;
#endif
}
)";

}  // namespace

SceneShaders::SceneShaders()
    : background(everywhere, backgroundPart),
      finish(everywhere, finishPart),
      depth(meshPart, depthPart),
      skin(meshPart, skinPart),
      flat(meshPart, flatPart),
      outline(meshPart, flatPart, "#define OUTLINE"),
      ovalShadow(meshPart, ovalPart),
      marker(markerPart, discPart, "#define BIAS 1.2"),
      line(linePart, strokePart, "#define BIAS 0.5"),
      markerDepth(markerPart, discPart, "#define BIAS 1.2\n#define DEPTH"),
      lineDepth(linePart, strokePart, "#define BIAS 0.5\n#define DEPTH") {}

SceneShaders& SceneShaders::Get() {
  static SceneShaders shaders;
  return shaders;
}
