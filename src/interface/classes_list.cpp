/*
 * Names the classes for lists, tables, text links, safe areas and layout in a single function. The
 * entries are bare type names, which a function couldn't take as arguments, so CLASS is a macro
 * and each name must be spelled as its type is declared.
 */
#include "engine/scene/classes.h"
#include "interface/bullet_lists.h"
#include "interface/classes.h"
#include "interface/gui_scale.h"
#include "interface/layout_elements.h"
#include "interface/layout_pass.h"
#include "interface/panel_handle.h"
#include "interface/point_links.h"
#include "interface/safe_area.h"
#include "interface/searchable_items.h"
#include "interface/strip_centering.h"
#include "interface/table_cells.h"
#include "interface/table_stack.h"
#include "interface/tables.h"
#include "interface/text_links.h"

void AddListClasses() {
  CLASS(AddUnsafeAreaMargins);
  CLASS(AddUnsafeRectMaskMargins);
  // AddInterfaceLayoutClasses has an entry of this name too, as it has for several others here,
  // such as LayoutSetter and StripSpacing. A renamed class has to be changed in both lists.
  CLASS(CenterOnChildItem);
  CLASS(CenterOnChildItemNow);
  CLASS(CenterToggledChildItem);
  CLASS(DisplaySearchableStringListElement);
  CLASS(DisplayTableDatas);
  CLASS(DynamicGUIScale);
  CLASS(FitRawImageInParentWithAspect);
  CLASS(FollowPointLinks);
  CLASS(GridLayoutSizeGetter);
  CLASS(HorizontalDragResizeUIWithTweenables);
  // LayoutSpacer, the common base of the horizontal and vertical spacers, has no entry: its
  // Direction is pure virtual, so no object of it can be made.
  CLASS(HorizontalLayoutSpacer);
  CLASS(InformationAreaUIManager);
  CLASS(InvokeLayoutSizeSetter);
  CLASS(LabelSegmentDisplayer);
  CLASS(LabelSegmentListDisplayer);
  CLASS(LayoutSetter);
  CLASS(LeftOverRectSizeSetter);
  CLASS(LinkeableBulletPointDisplayer);
  CLASS(LinkeableBulletPointListDisplayer);
  CLASS(OverlayRectTransform);
  CLASS(PointCell);
  CLASS(RectSizeGetter);
  CLASS(RectSizeGetterConstraint);
  CLASS(RectSizeSetter);
  CLASS(RectTopSizeSetter);
  CLASS(ResetToOriginalRectSettings);
  CLASS(ResetToOriginalRectSettingsList);
  CLASS(RichTextInputSizeGetter);
  CLASS(RichTextLinkClickHandler);
  CLASS(RichTextSizeGetter);
  CLASS(SafeArea);
  CLASS(ScrollableTableDisplayer);
  CLASS(SetCenterToggledChildTogglesUsed);
  CLASS(SetLayout);
  CLASS(SetLeftRightOffsetRectTransform);
  CLASS(SetRectSizeSetterMaxValue);
  CLASS(SetRectToSafeArea);
  CLASS(SimpleBulletPointDisplayer);
  CLASS(SimpleBulletPointListDisplayer);
  CLASS(SimpleTableDisplayer);
  CLASS(SimpleTableDisplayerWithBottom);
  CLASS(StackedTableDisplayer);
  CLASS(StripSpacing);
  CLASS(TableCellDisplayer);
  CLASS(TableColumnDisplayer);
  CLASS(TableDisplayer);
  CLASS(TableTitleDisplayer);
  CLASS(TextFaceCamera);
  CLASS(TreeviewParentItem_String);
  CLASS(TriggerLayoutSetter);
  CLASS(UnderlineColorizer);
  CLASS(UnsafeScreenAreaSizeGetter);
  CLASS(UpdateRecyclingListView);
  CLASS(VerticalDragResizeUIWithTweenables);
  CLASS(VerticalLayoutSpacer);
  // Stands last because the list is in byte order, where small letters follow all capitals.
  CLASS(ifUISizeChanged);
}
