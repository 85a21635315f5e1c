#include "account/classes.h"

#include "account/user/user_manager.h"
#include "engine/scene/classes.h"

void AddAccountClasses() {
  CLASS(SessionValidityChecker);
  CLASS(UserAuthenticationManager);
  CLASS(UserCloudStorageManager);
  CLASS(UserManager);
  CLASS(UserProfileManager);
  CLASS(UserStorageManager);
}
