#pragma once
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "kit/core/event_kit.h"

// Draws the body unseen while the loading scene waits, from afar and from close by. The graphics
// card then has its meshes and programs, and neither the first picture nor the first flight stalls.
class Rehearsal : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, camera, model, line, lineMaterial, markerMaterial, distances)
  Ref<Camera> camera;  // switched off, so that it draws only on request
  std::string model;   // its address; as a reference it would hold up the first picture
  std::string line;    // one of the model's
  Ref<Material> lineMaterial, markerMaterial;
  std::vector<float> distances;  // one for each frame

  void OnEventTriggered() override { StartRoutine(Rehearse()); }

 private:
  Routine Rehearse();
};
