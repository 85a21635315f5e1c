#pragma once
#include <string>
#include <vector>

#include "body/selection/selection_object.h"

// How the parts of the body look by what happens to them: others are dimmed beside a selected one,
// one grows under the mouse, and each passes softly into its next look. That is why their renderers
// stand apart from the parts' own objects, which are hidden at once. While any part is faded, the
// skin is see-through. In a quiz all are grey and none is dimmed, so that no colour tells an
// answer.
class PartLooks : public Component {
 public:
  static constexpr int order = 1000;  // when all others have changed what they wanted

  Ref<MeshRenderer> skin;

  void Add(SelectionObject& part);  // whose renderer is a marker or a line

  // The part that a finger on the screen means: the one whose name it hits, which may hide markers,
  // or else the nearest marker that can be seen, or else a line.
  static SelectionObject* PartAt(Vec2 screenPosition);

  void OnCreate() override { current_ = this; }
  void OnLateFrame() override;

 private:
  struct Look {
    Ref<SelectionObject> part;
    Ref<MarkerRenderer> marker;
    Ref<LineRenderer> line;  // or else this
    Ref<Material> material;
    size_t meridian;
    OverlayRenderer& Renderer() const {
      return marker ? static_cast<OverlayRenderer&>(*marker) : *line;
    }
  };
  SelectionObject* PointAt(Vec2 screenPosition) const;
  SelectionObject* MarkerAt(Vec2 screenPosition) const;
  SelectionObject* LineAt(Vec2 screenPosition) const;
  void FindHovered();
  void StepAll();
  // These return whether it is still on its way.
  bool Step(Look& look, bool isDimmed, float step);
  bool StepMarker(MarkerRenderer& marker, const SelectionObject& part) const;

  inline static Ref<PartLooks> current_;
  std::vector<Look> looks_;
  std::vector<std::string> meridians_;
  Ref<SelectionObject> hovered_;
  Vec2 mouse_{0};
  uint64_t seenChanges_ = 0;
  Visible<float> quizShare_{0};
  Color grey_;
  bool moves_ = true, wereSeen_ = false, isSkinFaded_ = false;
};

// Says whether a part can be tapped. Markers and lines have no body that a ray could meet; what
// counts is how near they are on the screen.
class PartCollider : public Collider {
 public:
  std::optional<float> Find(const Ray&, float) const override { return std::nullopt; }
  void OnEnable() override {}
  void OnDisable() override {}
};
