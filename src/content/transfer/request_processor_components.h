/*
 * Makes the loading and saving processors available as scene components. Each one implements
 * IRequestProcessor for its result type, so a DataRequest_Mono of the same type can use it as its
 * source. Their fields say where to read, what to send or what to save, and ProcessRequest does
 * the work. Two of them keep something between runs: the last text with its paths, and the last
 * set of categories.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "content/transfer/requests.h"
#include "engine/scene/component.h"
#include "kit/values/categorized.h"
#include "utilities/media/textures.h"

// The processors in scene data. Each run asks its references for their paths anew.

class GetTextFromPathProcessor_Mono : public Component,
                                      public virtual IRequestProcessor<std::string> {
 public:
  FIELDS(Component, gotPathContainer)
  IPathContainer gotPathContainer;
  Task<std::string> ProcessRequest(CancellationToken token) override;
};

// Here the path says where to write and the result is a bool, so a DataRequest<bool> takes a false
// from it as no success.
class SaveTextToPathProcessor_Mono : public Component, public virtual IRequestProcessor<bool> {
 public:
  FIELDS(Component, gotPathContainer, getableStringValueToSaveContainer, overwrite)
  Kept<IPathContainer> gotPathContainer;
  // Asked for its value when the run starts, so what is saved is the text of that moment.
  Kept<IGetableValueContainer<std::string>> getableStringValueToSaveContainer;
  bool overwrite = true;
  Task<bool> ProcessRequest(CancellationToken token) override;
};

class GetTextFromUrlProcessor_Mono : public Component,
                                     public virtual IRequestProcessor<std::string> {
 public:
  FIELDS(Component, gotPathContainer)
  IPathContainer gotPathContainer;
  Task<std::string> ProcessRequest(CancellationToken token) override;
};

// Each of the three places may be left unset and then counts as an empty path.
class GetTextFromUrlOrPathAndSaveProcessor_Mono : public Component,
                                                  public virtual IRequestProcessor<std::string> {
 public:
  FIELDS(Component, streamingAssetsPath, localPath, globlPath, resuseResultIfSamePath)
  IPathContainer streamingAssetsPath, localPath, globlPath;
  // When true, a repeated run with unchanged paths answers from memory and asks neither the server
  // nor the device, so a newer text on the server goes unnoticed.
  bool resuseResultIfSamePath = false;
  Task<std::string> ProcessRequest(CancellationToken token) override;

 private:
  // Empty stands for nothing remembered. It is filled after each successful load, whether or not
  // reuse is switched on.
  std::string lastProcessedRequestData_;  // and the places that it came from
  std::string lastProcessedRequestData_localPath_, lastProcessedRequestData_globalPath_;
};

// Several texts by the name of their category, which is given as the key of a text.
class GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono
    : public Component,
      public virtual IRequestProcessor<std::shared_ptr<ICategorized<std::string>>> {
 public:
  struct CategoryFileItem {
    // An item with an empty name is skipped. Otherwise the name is translated before it becomes
    // the category.
    std::string categoryName;
    // globlPath may be left unset for a text that exists only on the device; localPath is needed
    // in either case.
    IPathContainer localPath, globlPath;  // the folder on the device and that of the server
    // Joined to both folders, so a file has the same place below each of them.
    IPathContainer relativePath;
    RECORD_FIELDS(categoryName, localPath, globlPath, relativePath)
  };
  FIELDS(Component, searchableFilesToUse)
  std::vector<CategoryFileItem> searchableFilesToUse;
  // Replaced by a new object at each start, so a result handed out earlier isn't changed by a
  // later run. It is not in FIELDS, as it is an outcome and not a setting.
  std::shared_ptr<CategorizedString> categories;  // of the last run

  Task<std::shared_ptr<ICategorized<std::string>>> ProcessRequest(CancellationToken token) override;

 private:
  // Static, and given the item by value, so it depends on no state of the component.
  static Task<std::string> GetText(CategoryFileItem item, CancellationToken token);
};

// Takes just an address and has no place on the device, unlike the image processor below.
class GetImgFromUrlProcessor_Mono : public Component,
                                    public virtual IRequestProcessor<TexturePointer> {
 public:
  FIELDS(Component, gotPath, addExtraTimeTesting)
  IPathContainer gotPath;
  bool addExtraTimeTesting = false;  // up to two seconds, to see how loading looks
  Task<TexturePointer> ProcessRequest(CancellationToken token) override;
};

class GetImgFromUrlOrPathAndSaveProcssor_Mono : public Component,
                                                public virtual IRequestProcessor<TexturePointer> {
 public:
  FIELDS(Component, localPath, streamingAssetsPath, globalPath, replaceServerPartByLocalStorage)
  IPathContainer localPath, streamingAssetsPath, globalPath;
  // Saves setting a second path for each image. When false, localPath is used, and it may be
  // unset.
  bool replaceServerPartByLocalStorage = false;  // the local path follows from the address
  Task<TexturePointer> ProcessRequest(CancellationToken token) override;
};

class GetAsssetBundleFromUrlOrPathAndSaveProcessor_Mono : public Component {};

class GetTextFromUrlWithFormProcessor_Mono : public Component,
                                             public virtual IRequestProcessor<std::string> {
 public:
  FIELDS(Component, gotPathContainer, gotFormContainer)
  IPathContainer gotPathContainer;
  // Asked for its form at each run, like the path, so the current contents are sent.
  IGotFormContainer gotFormContainer;
  Task<std::string> ProcessRequest(CancellationToken token) override;
};
