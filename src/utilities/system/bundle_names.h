/*
 * Keeps the fixed parts of bundle paths in one place, next to the functions that read a name from
 * a path and choose a suffix. The strings are inline, so all including files share the same
 * objects.
 */
#pragma once
#include <string>

// Names of 3D model bundles, which differ by platform.
namespace AssetBundleUtilities {
inline const std::string editorAssetBundleDirectory = "Assets/_Data/AssetBundles/";
inline const std::string assetBundleFolderNameSuffix = "_bundles";
// The choice by platform never returns this one; whoever wants it has to name it.
inline const std::string universalAssetBundleFileSuffix = "-_universal";
inline const std::string iosAssetBundleFileSuffix = "-_ios";
inline const std::string androidAssetBundleFileSuffix = "-_android";
inline const std::string windowsAssetBundleFileSuffix = "-_win";
inline const std::string windows64AssetBundleFileSuffix = "-_win64";
inline const std::string windowsStoreAppAssetBundleFileSuffix = "-_wsa";
inline const std::string osxAssetBundleFileSuffix = "-_osx";
inline const std::string webGLAssetBundleFileSuffix = "-_webgl";

std::string GetAssetBundleNameFromPath(const std::string& path);
std::string GetCurrentPlatformSpecificFileNameSuffix();
}  // namespace AssetBundleUtilities
