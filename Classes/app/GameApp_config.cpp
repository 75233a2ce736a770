// The configuration with its layers, the channel, and the player's profile.
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "Classes/files/qx_assemble.h"
#include "engine/files.h"
#include "foundation/chosen_language.h"
#include "foundation/content.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr char kConfigFile[] = "config/qm_client.xml";
constexpr char kChannelFile[] = "config/qm_channel.xml";

bool profileIsSafe = true;  // as of its latest save

XString profilePath() {
    return _tovicFileFixupPathExA(engine::files().getWritableFolder() + "qm_profile.xml", false);
}

// Half a document is worse than none.
bool loadWhole(XmlParse& document, const XString& path, bool logErrors) {
    document.Clear();
    if (LoadXmlFromFile(document, path, logErrors, true)) return true;
    document.Clear();
    return false;
}

}  // namespace

bool GameApp::initializeConfig() {
    // If a patch has spoilt it, the game must still start for the next patch to come.
    const XString shipped = engine::files().getAssetsFolder() + kConfigFile;
    if (!loadWhole(configDoc, kConfigFile, true) && !loadWhole(configDoc, shipped, true)) return false;
    const XString overlays[] = {
        "config/qm_client_" + platformWord() + ".xml",
        _tovicFileGetFullPathA(engine::files().getDownloadPath(), "../config/qm_client.xml"),  // of an update
        "config/qm_client_game.xml",
    };
    for (const XString& path : overlays) {
        if (XmlParse overlay; loadWhole(overlay, path, false)) configDoc.Merge(overlay);
    }
    if (assembleManager) assembleManager->Initialize("config/qm_assemble.xml");

    if (const char* chosen = chosenLanguage()) configDoc.AddAttrib("language") = chosen;
    XString language = configDoc.FindAttribValue("language");
    if (language.IsEmpty()) language = "chs";
    languageThread.Start([language] { __language_initialize(language); });

    initializeChannel();
    channel.MakeLower();
    return true;
}

bool GameApp::initializeChannel() {
    uncacheFile(kChannelFile);  // an update may have replaced it
    if (!loadWhole(channelDoc, kChannelFile, true)) return false;
    channel = channelDoc.FindAttribValueEx("channel_net/name");
    return true;
}

XString GameApp::platformWord() const {
    return IsAggregatorPlatform() ? sdkPlatform : XString("vq");
}

void GameApp::loadProfile() {
    loadWhole(profileDoc, profilePath(), false);
    lowEnergyMode = atoi(profileDoc.FindAttribValueEx("set_up/low_energy")) != 0;
}

void GameApp::recallLastServer() {
    lastServer.name = profileDoc.FindAttribValueEx("lastloginserver/name");
    if (lastServer.name.IsEmpty()) return;
    lastServer.host = profileDoc.FindAttribValueEx("lastloginserver/host");
    lastServer.port = atoi(profileDoc.FindAttribValueEx("lastloginserver/port"));
}

bool GameApp::saveProfile() {
    profileDoc.name = "profile";
    if (!lastServer.name.IsEmpty()) {
        profileDoc.AddAttribEx("lastloginserver/name") = lastServer.name;
        profileDoc.AddAttribEx("lastloginserver/host") = lastServer.host;
        profileDoc.AddAttribEx("lastloginserver/port").Format("%d", lastServer.port);
    }
    const bool saved = SaveXmlToFile(profileDoc, profilePath());
    // Who reads it once may choose to play on.
    if (!saved && profileIsSafe) tellNextFrameWith(translate(whyNotSaved()));
    return profileIsSafe = saved;
}

bool GameApp::clearAccountInfo() {
    account.Empty();
    password.Empty();
    profileDoc.DelNode("account", true);
    return true;
}

}  // namespace Tarnhold
