/*
 * Names the layout classes in two groups: those under CLASS and those under OFFERED, which shipped
 * scenes don't use. Each group is in byte order by itself, so a class that changes groups moves to
 * its sorted place in the other.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/layout/layout_elements.h"
#include "interface/layout/layout_pass.h"
#include "interface/layout/panel_handle.h"
#include "interface/layout/shown_while.h"
#include "interface/layout/strip_centering.h"

void AddInterfaceLayoutClasses() {
  CLASS(CenterOnChildItem);
  CLASS(CenterToggledChildItem);
  CLASS(FitRawImageInParentWithAspect);
  CLASS(HorizontalDragResizeUIWithTweenables);
  CLASS(InvokeLayoutSizeSetter);
  CLASS(LayoutSetter);
  CLASS(SetLayout);
  CLASS(ShownWhileHigh);
  CLASS(ShownWhileWide);
  CLASS(StripSpacing);
  CLASS(VerticalDragResizeUIWithTweenables);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(CenterOnChildItemNow);
  OFFERED(GridLayoutSizeGetter);
  // This and VerticalLayoutSpacer are listed without their base LayoutSpacer, which is abstract
  // and can't be created.
  OFFERED(HorizontalLayoutSpacer);
  OFFERED(InformationAreaUIManager);
  OFFERED(LeftOverRectSizeSetter);
  OFFERED(OverlayRectTransform);
  OFFERED(RectSizeGetter);
  // Has no fields or methods of its own; its presence on an object is all it tells.
  OFFERED(RectSizeGetterConstraint);
  OFFERED(RectSizeSetter);
  OFFERED(RectTopSizeSetter);
  OFFERED(RichTextInputSizeGetter);
  OFFERED(RichTextSizeGetter);
  OFFERED(SetCenterToggledChildTogglesUsed);
  OFFERED(SetLeftRightOffsetRectTransform);
  OFFERED(SetRectSizeSetterMaxValue);
  OFFERED(TriggerLayoutSetter);
  OFFERED(UnsafeScreenAreaSizeGetter);
  OFFERED(VerticalLayoutSpacer);
}
