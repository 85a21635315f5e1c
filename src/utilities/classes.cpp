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
  // Offered to scene data; no shipped scene uses these.
  OFFERED(EditorUIUtilities);
  OFFERED(InstanciatingUtilities);
  OFFERED(InitializeWindowsStoreNative);
  OFFERED(UICanvasUtilities);
  OFFERED(ZipUtilities);
}
