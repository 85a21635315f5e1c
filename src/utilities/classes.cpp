#include "utilities/classes.h"

#include "engine/scene/classes.h"

namespace {

// Components without behaviour, so that scene data which names them loads.
class EditorUIUtilities : public Component {};
class InstanciatingUtilities : public Component {};
class UICanvasUtilities : public Component {};
class InitializeWindowsStoreNative : public Component {};
class ZipUtilities : public Component {};

}  // namespace

void AddUtilityClasses() {
  CLASS(EditorUIUtilities);
  CLASS(InstanciatingUtilities);
  CLASS(InitializeWindowsStoreNative);
  CLASS(UICanvasUtilities);
  CLASS(ZipUtilities);
}
