/*
 * Lists this folder's text components by type for the scene system, those in use under CLASS and
 * the rest under OFFERED. The function only names the types; their behaviour stays in the included
 * headers.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/texts/bullet_lists.h"
#include "interface/texts/point_links.h"
#include "interface/texts/shrink_to_fit.h"
#include "interface/texts/text_links.h"

void AddInterfaceTextsClasses() {
  CLASS(FollowPointLinks);
  CLASS(LabelSegmentDisplayer);
  CLASS(LabelSegmentListDisplayer);
  CLASS(RichTextLinkClickHandler);
  CLASS(ShrinkToFit);
  CLASS(SimpleBulletPointDisplayer);
  CLASS(SimpleBulletPointListDisplayer);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(LinkeableBulletPointDisplayer);
  OFFERED(LinkeableBulletPointListDisplayer);
  OFFERED(TextFaceCamera);
  OFFERED(UnderlineColorizer);
}
