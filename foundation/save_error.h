// What a player reads when his things could not be written.
#pragma once

// Why SaveXmlToFile has failed on this thread, for the caller to translate.
const char* whyNotSaved();
