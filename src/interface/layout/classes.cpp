#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/layout/layout_elements.h"
#include "interface/layout/layout_pass.h"
#include "interface/layout/panel_handle.h"
#include "interface/layout/shown_while.h"
#include "interface/layout/strip_centering.h"

void AddInterfaceLayoutClasses() {
  CLASS(CenterOnChildItem);
  CLASS(CenterOnChildItemNow);
  CLASS(CenterToggledChildItem);
  CLASS(FitRawImageInParentWithAspect);
  CLASS(GridLayoutSizeGetter);
  CLASS(HorizontalDragResizeUIWithTweenables);
  CLASS(HorizontalLayoutSpacer);
  CLASS(InformationAreaUIManager);
  CLASS(InvokeLayoutSizeSetter);
  CLASS(LayoutSetter);
  CLASS(LeftOverRectSizeSetter);
  CLASS(OverlayRectTransform);
  CLASS(RectSizeGetter);
  CLASS(RectSizeGetterConstraint);
  CLASS(RectSizeSetter);
  CLASS(RectTopSizeSetter);
  CLASS(RichTextInputSizeGetter);
  CLASS(RichTextSizeGetter);
  CLASS(SetCenterToggledChildTogglesUsed);
  CLASS(SetLayout);
  CLASS(SetLeftRightOffsetRectTransform);
  CLASS(SetRectSizeSetterMaxValue);
  CLASS(ShownWhileHigh);
  CLASS(ShownWhileWide);
  CLASS(StripSpacing);
  CLASS(TriggerLayoutSetter);
  CLASS(UnsafeScreenAreaSizeGetter);
  CLASS(VerticalDragResizeUIWithTweenables);
  CLASS(VerticalLayoutSpacer);
}
