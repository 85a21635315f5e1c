#pragma once
#include "kit/core/singleton_asset.h"

// Tells the server of each start, and whether it is the first that it hears of from this
// installation. A report that fails is not repeated.
class AnalyticsManager : public SingletonAsset<AnalyticsManager> {
 public:
  static constexpr const char* FirstTrackedKey = "ql_analytics_first_tracked";

  Task<> Initialize() override;
  void DeInitialize() override;

  static Task<bool> TrackAppOpenDB();
  static bool IsFirstOpen();
  static void MarkFirstOpenTracked();
};
