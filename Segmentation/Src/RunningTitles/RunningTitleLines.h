#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/LineDocumentModelObject.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"

namespace Velmora {

struct CRunningTitleLines {
    CLineObjects Lines;
    CLineDocumentModelObject::CFragments LeftoverFragments; // words of the title's place that are in no line
};

// The lines of text where the title is supposed to stand, running as it does and with its inversion.
CRunningTitleLines ExtractRunningTitleLines(
    const CDocumentModelContext& context, const CRunningTitleHypothesis& hypothesis);

}
