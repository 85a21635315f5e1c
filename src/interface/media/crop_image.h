#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "utilities/media/textures.h"

// Cuts what lies under a frame out of a picture, into a new texture. A frame that reaches beyond
// the picture gives a message instead.
class CropImageToArea : public Component {
 public:
  FIELDS(Component, imageToUse, CropArea, canvas, placeResultOn_optional, showOnLoading_optional,
         OnSucces)
  OPERATIONS(Component, Crop, CropNow)
  Ref<RawImage> imageToUse;
  Ref<Image> CropArea;
  Ref<Canvas> canvas;  // else the one that the picture stands on
  Ref<RawImage> placeResultOn_optional;
  Ref<SceneObject> showOnLoading_optional;
  Callbacks OnSucces;

  TexturePointer croppedImage;  // the last result

  void Crop() { CropInNextFrame().Forget(); }  // when the loading object has been drawn
  void CropNow();

 private:
  Task<> CropInNextFrame();
  Rect AreaIn(const Texture& picture) const;  // in its pixels

  CancellationSource source_;
};
