/*
 * Gives code a static method for each interface text it shows, so that a mistyped name stops the
 * build. A call passes the method's key straight to Translate and returns the text by value;
 * nothing is kept here, so each call asks anew. The nested structs only group the names and are no
 * part of a key. Two macros write the methods, and both are undefined again at the end, so an
 * including file can't use them.
 */
#pragma once
#include <string>

#include "utilities/text/translation.h"

// The texts that code shows by itself: LocalizeableKeys::buttons::close() is the text of "close" in
// the present language. Each has its row in assets/languages/interface.csv. What only scene data
// shows needs no entry here.
#define TEXT_AS(name, key) \
  static std::string name() { return Translate(key); }
// #name takes the word as it is spelled: TEXT(close) becomes static std::string close() { return
// Translate("close"); }. Renaming such a method therefore changes its key, and the row in the CSV
// must change with it; to keep the row, use TEXT_AS with the old key. A key that is no C++ name,
// because of a blank or a sign such as &, needs TEXT_AS as well.
#define TEXT(name) TEXT_AS(name, #name)

// clang-format off
struct LocalizeableKeys {
  // A name may stand only once in a group, as a second one would define the same method twice. In
  // another group the same name is allowed, and with TEXT both would ask for the same key.
  struct buttons {
    // The macros leave whole method definitions, so the entries follow each other without commas
    // or semicolons. Upper and lower case are part of the key: Send and Share begin with a
    // capital, close and upload don't.
    TEXT(yes) TEXT(cancel) TEXT(no) TEXT(ok) TEXT(remindmelater) TEXT(dontaskagain) TEXT(Send)
    TEXT(neverMind) TEXT(close) TEXT(iosAppStore) TEXT(androidAppStore) TEXT(micrososftAppStore)
    TEXT(macOsAppStore) TEXT(amazonAppStore) TEXT(yesILikeIt) TEXT(noIDontLikeIt) TEXT(askMeLater)
    TEXT(yesSure) TEXT(maybeLater) TEXT(Share) TEXT(SaveOnDevice) TEXT(shareScreenshot)
    TEXT(saveScreenshot) TEXT(openFolder) TEXT(openFile) TEXT(upload) TEXT(retry) TEXT(skip)
    TEXT(stop) TEXT(CreateAccountPopupButton) TEXT(front) TEXT(signup) TEXT(signin) TEXT(editButton)
    TEXT(addButton) TEXT(createButton)
  };
  // These are texts like the others: HttpError() returns words to show and throws nothing, and
  // none of the names is a type that could be caught.
  struct Exceptions {
    TEXT(NetworkingError) TEXT(HttpError) TEXT(NoNetworkConnectionFoundError) TEXT(InvalidUrlError)
    TEXT(ImageCropOutOfBounds) TEXT(webRequestCancelled) TEXT(GeneralNetworkingException)
    TEXT(GeneralLoadLocalDataError) TEXT(noTextFoundForCurrentSelection)
    TEXT(NoImagesFoundCurrSelection) TEXT(TryAgainFailedWWWRequest)
    TEXT(ErrorOcuredCouldNOtLoadDataTryAgain) TEXT(downloadVideoError)
    TEXT(FailedVideoDownloadTryAgain) TEXT(GeneralException)
  };
  // EmailAdressNotValid and emailAdressNotValidPopup are two keys, so a new wording for one row
  // leaves the other as it was. The spelling "Adress" belongs to both keys and must be the same in
  // the rows.
  struct networking {
    TEXT(loadingData) TEXT(openUrlQuestion) TEXT(emailSendPopup) TEXT(failedToSendEmailPopup)
    TEXT(sendingEmailLoading) TEXT(emailMessageToShort) TEXT(emailAdressNotValidPopup)
    TEXT(cancelledSendingSupportEmailPopup) TEXT(generalNetworkingError) TEXT(EmailAdressNotValid)
    TEXT(EmailSuccesfullySendToSupport) TEXT(EmailDeliveryFailedGeneral)
    TEXT(EmailDeliveryFailedNoInternet) TEXT(EnterEmailMessageHere) TEXT(EnterEmailAddressHere)
  };
  // The returned words change with the language. Code that must remember which of these was meant
  // should hold a value of its own and use the text only for display.
  struct rating {
    TEXT(happyWithAppPopup) TEXT(wantToWriteReviewPopup) TEXT(wouldLikeLetUsKnowWhyBadRatingPopup)
    TEXT(wantToWriteReviewForNewVersionPopup) TEXT(TooExpensive) TEXT(NotEnoughInformation)
    TEXT(NotDetailedEnough) TEXT(TooManyBugs) TEXT(TooLimited) TEXT(OtherReason)
    TEXT(sendingFeedback)
  };
  // An underscore in a method's name tells nothing about its key: category_technique is the key
  // itself, while category_function stands for "category function".
  struct informationMenu {
    // Where TEXT_AS is used, the key can't be derived from the name by a rule:
    // communityCat_Clinical_Experience keeps its first underscore and turns only the second into a
    // blank, and communityCat_QA asks for "communityCat_Q&A". Copy the key from its row.
    TEXT(informationSubButton) TEXT(WikipediaSubButton) TEXT(notesSubButton)
    TEXT(introductionButton) TEXT(imagesSubButton) TEXT(noImageDescriptionFound)
    TEXT(ArtistPrefixText) TEXT(wikipediaTextSourceText) TEXT(tryAgain) TEXT(Prefix)
    TEXT(imageCount) TEXT_AS(Unknow_Author, "Unknow Author") TEXT(pronounciationTopInfo)
    TEXT(WikiDataNotFoundNull) TEXT(EmptyNullNotFoundAssociatedWikinfo) TEXT(NoImagesFound)
    TEXT_AS(Assets_Count_Prefix, "Assets Count Prefix") TEXT(nodetailModelsFound)
    TEXT(failedLoadDetailModelIsolation) TEXT(NoModelsFound) TEXT(noQuizzesFound)
    TEXT(nrOfQuizzesFound) TEXT(failedDownloadQuizJsonInformation) TEXT(noDescriptionFoundForQuiz)
    TEXT(locationMenuItem) TEXT(namingMenuItem) TEXT(groupingMenuItem) TEXT(needlingMenuItem)
    TEXT(acupuPointIntroduction) TEXT(pointFunctionMenuItem) TEXT(indicationsMenuItem)
    TEXT(communityMenuItem) TEXT(noDataFound)
    TEXT_AS(Needling_Tract_Label_Start, "Needling Tract Label Start")
    TEXT_AS(Target_Structure_Label_Start, "Target Structure Label Start")
    TEXT_AS(Cones_Label_Start, "Cones Label Start")
    TEXT_AS(Sticks_Label_Start, "Sticks Label Start") TEXT(NoContributionsFound) TEXT(category)
    TEXT(uncategorized) TEXT(category_technique) TEXT_AS(category_function, "category function")
    TEXT(categoryIndications) TEXT(categoryLocation) TEXT(categoryGrouping)
    TEXT_AS(clinicalexperience_info, "clinicalexperience info")
    TEXT_AS(communityCat_Clinical_Experience, "communityCat_Clinical Experience")
    TEXT_AS(communityCat_Point_Combinations, "communityCat_Point Combinations")
    TEXT_AS(communityCat_QA, "communityCat_Q&A") TEXT(communityCat_techniques)
    TEXT_AS(communityCat_Historical_Note, "communityCat_Historical Note")
    TEXT(communityCat_note_clinicalExperience) TEXT(communityCat_note_Pointcombinations)
    TEXT(communityCat_note_QA) TEXT(communityCat_note_Techniques) TEXT(communityCat_note_historical)
    TEXT_AS(Uploading_Contribution, "Uploading Contribution")
    TEXT_AS(Succesfully_Uploaded_Contribution, "Succesfully Uploaded Contribution")
    TEXT(defaultErrorUploadingContribution)
    TEXT_AS(Reached_Syn_Limit_Contributions, "Reached Syn Limit Contributions")
    TEXT_AS(Failed_To_Rate_Contribution_Unknown, "Failed To Rate Contribution Unknown")
    TEXT(NotLoggedInAddComment) TEXT(MissingComment)
    TEXT_AS(Missing_Contribution_Data_Message, "Missing Contribution Data Message")
    TEXT(noCommentsFound) TEXT(somethignWentWrongLoadingComments) TEXT(addCommentButton)
    TEXT(enterCommentPlaceholder) TEXT(errorLoadingContribution) TEXT(resportAbsuePost)
    TEXT(deletePost) TEXT(EditPost) TEXT_AS(Not_Logged_In_rate, "Not Logged In rate")
    TEXT_AS(Sure_Want_To_Delete_Popup_Mssg, "Sure Want To Delete Popup Mssg")
    TEXT_AS(Deleting_Contribution, "Deleting Contribution")
    TEXT_AS(Succesfully_Deleted_Contribution, "Succesfully Deleted Contribution")
    TEXT_AS(failed_to_delete, "failed to delete")
    TEXT_AS(Rating_Contribution, "Rating Contribution")
    TEXT_AS(Reporting_Contribution, "Reporting Contribution")
    TEXT_AS(Succesfully_Resported_User, "Succesfully Resported User")
    TEXT_AS(Already_Reported_User, "Already Reported User")
    TEXT_AS(Failed_To_Report_User, "Failed To Report User")
    TEXT_AS(Sure_Want_To_Report_Popup_Mssg, "Sure Want To Report Popup Mssg")
    TEXT_AS(Editing_Contribution, "Editing Contribution")
    TEXT_AS(Contribution_Not_Found_To_Edit, "Contribution Not Found To Edit")
    TEXT_AS(Succesfully_Edited_Contribution, "Succesfully Edited Contribution")
    TEXT(failedRoUpdateContribution) TEXT_AS(Not_Logged_In, "Not Logged In")
    TEXT_AS(Need_At_Least_Two_Points, "Need At Least Two Points")
    TEXT_AS(No_Description_Given, "No Description Given")
    TEXT_AS(Want_To_Select_This_Point_Popup, "Want To Select This Point Popup")
    TEXT_AS(Characters_Used, "Characters Used")
    TEXT_AS(enter_descdription_combination, "enter descdription combination") TEXT(addPointButton)
    TEXT(editComment) TEXT_AS(upload_comment, "upload comment")
    TEXT(QuickSearchPointContributionPopup) TEXT(editContributionButton) TEXT(addContributionButton)
    TEXT(readMoreButton) TEXT(readLess) TEXT(tehcniqueVideoReferencesTitle)
    TEXT(imageReferncesTechniquesTitle) TEXT(MOxibustionTitle) TEXT(MyNotesTitle)
    TEXT(LocationImageReferenceTitle) TEXT(alternativeNamingTitle)
    TEXT(functionPointReferencesTitle) TEXT(IndicationReferencesTitle)
    TEXT(PointGroupReferencesTitle) TEXT(scrollableInfo) TEXT(tableDescription)
    TEXT(PointCombinationsHeader) TEXT(pointGroupBulletPointsTitle)
    TEXT(pointCombinationBulletPointsTitle) TEXT(customCombinationsBulletPointsTitle)
    TEXT(NoCustomPOintCombisFound) TEXT(notfoundinpointcombinations) TEXT(notbelongtopointgroup)
    TEXT(pointgroupsBulletpointTitle) TEXT(customPOintGroups) TEXT(nothingActiveBulletPointList)
    TEXT_AS(Want_To_Select_Popup_Question, "Want To Select Popup Question")
    TEXT(customPointGroupingBulletPointsTitle) TEXT(notTablesFound) TEXT(customTablesHeader)
    TEXT(NeedlingOptions) TEXT(NeedLoginToAddComment) TEXT(techniqueMenuItem)
    TEXT(functionsMenuItem) TEXT(functionsBulletPointTitle) TEXT(myFunctionsBulletPointsTItle)
    TEXT(addCustomFunction) TEXT(functionsTablesHeader) TEXT(combinationsTableHeader)
  };
  // These are interface texts, looked up by key. The names of single parts come from the name
  // tables through LocalizationManager::LocalizeSelectionObject and are not listed here.
  struct SelectionObjects {
    // The names follow no common pattern, as LeftArmBodypartName, handRightBodypartName and
    // hipBOdyPartname show, so a key can't be put together from a side and a part. Name each one
    // in full.
    TEXT(NoInfoAvailableForCurrentSelection) TEXT(NoMainInfoAvailableForCurrentSelection)
    TEXT(NoWikiTextFoundForCurrentSelection) TEXT(headBodyPartName) TEXT(hipBOdyPartname)
    TEXT(LeftArmBodypartName) TEXT(leftFootBodypartName) TEXT(rightHandBodypartName)
    TEXT(leftLegBodypartName) TEXT(rightarmBodypartName) TEXT(footRechtsBodypartName)
    TEXT(handRightBodypartName) TEXT(legRightBodypartName) TEXT(torsoBodypartName)
    TEXT(leftHandBodypartName) TEXT(SureRemoveFavorite)
  };
  // The three m's of Reporting_Commment are in its key too, so the row has to have them. Method,
  // key and row can only be changed with each other in view.
  struct loading {
    TEXT(loadingGeneral) TEXT(loadingResettingScene) TEXT(startupLoadingSubtext)
    TEXT(startupscreenMainSubtitle) TEXT_AS(Reporting_Commment, "Reporting Commment")
    TEXT_AS(Deleting_Comment, "Deleting Comment") TEXT_AS(Editing_Comment, "Editing Comment")
  };
  // back_quicknav is made by TEXT and keeps the underscore in its key. sure_delete_comment is made
  // by TEXT_AS and asks for "sure delete comment", in lower case, unlike "Sure Want To Remove
  // Favorite".
  struct popupMessages {
    // A caller that keeps a returned text keeps the language of that moment. To follow a switch it
    // must call the method again, for instance when OnNewLanguageLoaded fires.
    TEXT(FailedToSendSupportEmail) TEXT(FailedToSendSupportEmailWithReasonTryAgainQuestion)
    TEXT(supportEmailSendSuccesfully) TEXT(invalidEmailAdressMessage)
    TEXT(ThanksForFeedbackFromUnhappyReviewMessage) TEXT(sureResetScene) TEXT(pinchintroText)
    TEXT(DragToRotateIntro) TEXT(DragMoveTwoFingersToPanIntro) TEXT(tabOnceIntroText)
    TEXT(OpenAppStoreLink) TEXT(ExitAppMessage) TEXT(WantToSelect)
    TEXT_AS(Not_Logged_In_Message, "Not Logged In Message")
    TEXT_AS(Missing_Content_Message, "Missing Content Message")
    TEXT_AS(Missing_Selection_ID_Message, "Missing Selection ID Message")
    TEXT_AS(Missing_Language_ISO, "Missing Language ISO")
    TEXT_AS(Not_Enough_Content_Provided, "Not Enough Content Provided")
    TEXT_AS(Failed_To_Comment_On_Contribution_Unknown, "Failed To Comment On Contribution Unknown")
    TEXT_AS(Succesfully_Reported_Comment, "Succesfully Reported Comment")
    TEXT_AS(Already_Reported_Comment, "Already Reported Comment")
    TEXT_AS(Failed_To_Report_Comment, "Failed To Report Comment")
    TEXT_AS(Succesfully_Deleted_Comment, "Succesfully Deleted Comment")
    TEXT_AS(Failed_To_Delete_Comment, "Failed To Delete Comment")
    TEXT_AS(Succesfully_Edited_Comment, "Succesfully Edited Comment")
    TEXT_AS(Failed_To_Edit_Comment, "Failed To Edit Comment")
    TEXT_AS(sure_delete_comment, "sure delete comment") TEXT(sureReportComment)
    TEXT(noLoggedInMoreCommentOption)
    TEXT_AS(Default_Edit_Error_Message, "Default Edit Error Message")
    TEXT_AS(Sure_Want_To_Remove_Favorite, "Sure Want To Remove Favorite") TEXT(back_quicknav)
    TEXT(needAccountToAddContribution) TEXT(openTosLink) TEXT(openSiteLink) TEXT(openBlogLink)
    TEXT(linkPrivacyPolicyMssg) TEXT(disclaimerLinkMssg) TEXT(SureDeleteAllFavs) TEXT(favsTitle)
    TEXT(favoritesSubtitle) TEXT(quickNavTitle) TEXT(quickNavSubtitle) TEXT(nogLoggedInAddComment)
    TEXT(toptTitleAddSelectionGroup)
  };
  // The networking group has keys of its own about email; a row changed for one group doesn't
  // change the other.
  struct emailing {
    TEXT(emailAdresInvalidShortError) TEXT(emailFailedUnknownShortError) TEXT(introductionTopText)
    TEXT(FailedToSendEmailException)
  };
  // The first letter differs between the categories: nervousSystemSearchCategory, but
  // VenousSystemSearchCategory. It is part of the key, so making the names uniform here means
  // changing the rows too.
  struct searching {
    TEXT(placeholderSearchINputfield) TEXT(NoResultsFound) TEXT(searchedItemInvisible)
    TEXT(searchedItemHidden) TEXT(searchedItemFaded) TEXT(searchFailed)
    TEXT(searchedItemNotFoundInScene) TEXT(skeletalSystemSearchCategory)
    TEXT(musculatureSystemSearchCategory) TEXT(respiratorySystemSearchCategory)
    TEXT(digestiveSystemSearchCategory) TEXT(LigamentalSystemSearchCategory)
    TEXT(UrogenitalSystemSearchCategory) TEXT(EndocrineSystemSearchCategory)
    TEXT(VenousSystemSearchCategory) TEXT(arterialSystemSearchCategory)
    TEXT(integumentarySystemSearchCategory) TEXT(LymphaticSystemSearchCategory)
    TEXT(nervousSystemSearchCategory) TEXT(nameCategoryName) TEXT(searchImagesCategoryName)
    TEXT(turnAllON) TEXT(turnAllOFF) TEXT(ApplyFilter) TEXT(searchModelCategoryName)
    TEXT(NoSearchFileFound) TEXT(pointGroupSearchingHeader) TEXT(pointCombinationHeaderS)
    TEXT(NoFavsYet) TEXT_AS(No_Toggled_Items, "No Toggled Items")
    TEXT_AS(Error_Converting_Toggled_Items, "Error Converting Toggled Items")
    TEXT_AS(Could_Not_Find_Selection_Object_To_Remove, "Could Not Find Selection Object To Remove")
    TEXT(NoToggledItemsPointCombiAdding) TEXT_AS(No_Title_Supplied, "No Title Supplied")
    TEXT(noSelectionMadeFavs) TEXT(allPoints) TEXT(pointCombination) TEXT(pointGroups)
    TEXT(notesSearchOption) TEXT(noDataGottenToDisplaySearch)
  };
  // The methods take no argument, so a number that goes with secondsAgo or daysAgo has to be put
  // in by the caller. hours_ago asks for "hours ago", unlike its neighbours, whose names are their
  // keys.
  struct misc {
    TEXT(secondsAgo) TEXT(minutesAgo) TEXT_AS(hours_ago, "hours ago") TEXT(daysAgo) TEXT(yearsAgo)
    TEXT(monthsAgo) TEXT(FilterPopupTitle) TEXT(applyFilterButton) TEXT(disclaimerLInk)
    TEXT(noInternetConnectionFound) TEXT(inputStringNull)
  };
  // A further text needs an entry here and a row with the same key. The compiler checks only the
  // entry, so a forgotten row shows up at run time.
  struct quizableStatic {
    TEXT(currentlySelectedQuestion) TEXT(whatIsIndicatedByArrowQuestion)
  };
};
// clang-format on
#undef TEXT
#undef TEXT_AS
