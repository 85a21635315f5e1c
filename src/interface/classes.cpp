#include "interface/classes.h"

#include "engine/scene/classes.h"
#include "interface/bullet_lists.h"
#include "interface/color_themes.h"
#include "interface/download_galleries.h"
#include "interface/gui_scale.h"
#include "interface/key_events.h"
#include "interface/layout_elements.h"
#include "interface/layout_pass.h"
#include "interface/list_displayers.h"
#include "interface/loading_screens.h"
#include "interface/page_switching.h"
#include "interface/panel_handle.h"
#include "interface/pinch_zoom_image.h"
#include "interface/point_links.h"
#include "interface/popup_components.h"
#include "interface/request_handlers.h"
#include "interface/safe_area.h"
#include "interface/searchable_items.h"
#include "interface/strip_centering.h"
#include "interface/table_stack.h"
#include "interface/tables.h"

void AddInterfaceClasses() {
  CLASS(AddUnsafeAreaMargins);
  CLASS(AddUnsafeRectMaskMargins);
  CLASS(AudioDownloadSetup);
  CLASS(CenterOnChildItem);
  CLASS(CenterOnChildItemNow);
  CLASS(CenterToggledChildItem);
  CLASS(DisplayNotificationPopup);
  CLASS(DisplayNotificationPopupWithCustomButtons);
  CLASS(DisplayPopup);
  CLASS(DisplaySearchableStringListElement);
  CLASS(DisplayTableDatas);
  CLASS(DynamicGUIScale);
  CLASS(ExceptionHandlerList);
  CLASS(ExceptionHandlerPopup);
  CLASS(ExceptionHandler_DisplayExceptionString);
  CLASS(ExceptionHandler_Events);
  CLASS(ExceptionHandler_Invokeable);
  CLASS(ExceptionHandler_NetworkingExceptionInvokeables);
  CLASS(ExceptionHandler_ShowHide);
  CLASS(FitRawImageInParentWithAspect);
  CLASS(FollowPointLinks);
  CLASS(GridLayoutSizeGetter);
  CLASS(HorizontalDragResizeUIWithTweenables);
  CLASS(HorizontalLayoutSpacer);
  CLASS(IfScreenOrientationChanged);
  CLASS(IfScreenResolutionChanged);
  CLASS(IfWindowSizeChanged);
  CLASS(ImageDownloadButtonSetup);
  CLASS(ImageDownloadGallery);
  CLASS(ImageDownloadSetup);
  CLASS(ImageDownloadSetupList);
  CLASS(ImageDownloadSetupSyncer);
  CLASS(InformationAreaUIManager);
  CLASS(InvokeLayoutSizeSetter);
  CLASS(KeyEvents);
  CLASS(LabelSegmentDisplayer);
  CLASS(LabelSegmentListDisplayer);
  CLASS(LayoutSetter);
  CLASS(LeftOverRectSizeSetter);
  CLASS(LinkeableBulletPointDisplayer);
  CLASS(LinkeableBulletPointListDisplayer);
  CLASS(LoadingHandlerList);
  CLASS(LoadingHandler_Events);
  CLASS(LoadingHandler_Invokeables);
  CLASS(LoadingScreenManager);
  CLASS(MetadataDownloadSetup);
  CLASS(NetworkPopupExceptionHandler_Mono);
  CLASS(NotificationManager);
  CLASS(OnAllScreenChangesEvent);
  CLASS(OnAllScreenOrientationChanges);
  CLASS(OnEnterKeyEvent);
  CLASS(OnLandscapeLeftScreenOrientation);
  CLASS(OnLandscapeRightScreenOrientation);
  CLASS(OnLandscapeScreenOrientation);
  CLASS(OnPortraitDefaultScreenOrientation);
  CLASS(OnPortraitUpsideDownScreenOrientation);
  CLASS(OnRedoKeyCombinationEvent);
  CLASS(OnResolutionChanges);
  CLASS(OnRetunKeyEvent);
  CLASS(OnScreenOrientationChangesEvent);
  CLASS(OnTabKeyEvent);
  CLASS(OnUndoKeyCombinationEvent);
  CLASS(OnWindowSizeChanges);
  CLASS(OpenPath);
  CLASS(OverlayRectTransform);
  CLASS(PageSwitchItem);
  CLASS(PageSwitchManager);
  CLASS(PinchZoomImage);
  CLASS(PointCell);
  CLASS(PopupButtonRow);
  CLASS(PopupCard);
  CLASS(PopupScrim);
  CLASS(PopupUIButton);
  CLASS(Pulse);
  CLASS(QuickNotificationPopup);
  CLASS(QuitApp);
  CLASS(RectSizeGetter);
  CLASS(RectSizeGetterConstraint);
  CLASS(RectSizeSetter);
  CLASS(RectTopSizeSetter);
  CLASS(ReloadCurrentScene);
  CLASS(Reparent_pageDisplayerOption);
  CLASS(ResetToOriginalRectSettings);
  CLASS(ResetToOriginalRectSettingsList);
  CLASS(RichTextInputSizeGetter);
  CLASS(RichTextLinkClickHandler);
  CLASS(RichTextSizeGetter);
  CLASS(SafeArea);
  CLASS(ScreenEvents);
  CLASS(ScrollableTableDisplayer);
  CLASS(ScrolledMessage);
  CLASS(SetCenterToggledChildTogglesUsed);
  CLASS(SetLayout);
  CLASS(SetLeftRightOffsetRectTransform);
  CLASS(SetRectSizeSetterMaxValue);
  CLASS(SetRectToSafeArea);
  CLASS(SetUndoAllCommands);
  CLASS(SimpleBulletPointDisplayer);
  CLASS(SimpleBulletPointListDisplayer);
  CLASS(SimpleFullScreenLoadingHandler_Mono);
  CLASS(SimpleTableDisplayer);
  CLASS(SimpleTableDisplayerWithBottom);
  CLASS(StackedTableDisplayer);
  CLASS(StepableGlobalImageFilePointerGallery);
  CLASS(StepableImageGallery);
  CLASS(StringLoadingScreen);
  CLASS(StringNotificationPopup);
  CLASS(SupportEmailCustomPopup);
  CLASS(TableCellDisplayer);
  CLASS(TableColumnDisplayer);
  CLASS(TableDisplayer);
  CLASS(TableTitleDisplayer);
  CLASS(TextDownloadSetup);
  CLASS(TextFaceCamera);
  CLASS(TreeviewParentItem_String);
  CLASS(TriggerLayoutSetter);
  CLASS(UICameraBackgroundBinder);
  CLASS(UIColorManager);
  CLASS(UIColorTheme);
  CLASS(UIImageColorBinder);
  CLASS(UIRawImageColorBinder);
  CLASS(UIRichTextColorBinder);
  CLASS(UITextColorBinder);
  CLASS(UnderlineColorizer);
  CLASS(UnsafeScreenAreaSizeGetter);
  CLASS(UpdateRecyclingListView);
  CLASS(VerticalDragResizeUIWithTweenables);
  CLASS(VerticalLayoutSpacer);
  CLASS(boolCustomPopup);
  CLASS(ifLandscape);
  CLASS(ifLandscapeLeftOrientation);
  CLASS(ifLandscapeRightOrientation);
  CLASS(ifPortraitDefaultOrientation);
  CLASS(ifPortraitUpsideDownOrientation);
  CLASS(ifScreenOrientationChanged);
  CLASS(ifUISizeChanged);
  CLASS(stringCustomPopup);
void AddInterfaceClasses() {
  AddPopupClasses();
  AddListClasses();
  AddDownloadClasses();
}
