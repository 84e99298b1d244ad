#pragma once

#include "RunningTitles/RunningTitlesSet.h"

// How titles go with a reading of the body, which was made without them.

namespace Velmora {

// The quality of the titles, less if headers or footers are close to the body, have letters much larger than its text,
// or are joined to it by rules.
CQuality CalculateTitlesQualityWithBody(const CRunningTitlesSet& set, const CDocumentModelInstance& body);

// Whether nobody needs to look for another reading of the page. The quality is that of titles and body together.
bool IsRunningTitlesReadingSure(const CDocumentModelContext& context, const CRunningTitlesSet& set,
    const CDocumentModelInstance& body, CQuality quality);

}
