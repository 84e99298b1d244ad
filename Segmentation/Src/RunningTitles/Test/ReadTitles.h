#pragma once

#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "Text/Test/TextLines.h"

namespace Test {

// A horizontal title as it is after it has been read: each line is one good word.
inline Vtl::CPtr<Velmora::CRunningTitleHypothesis> MakeReadTitle(
    const Velmora::CPagePtr& page, Velmora::TSide side, const Vtl::CArray<CSRect>& lines)
{
    using namespace Velmora;
    const auto title = CRunningTitleDocumentModelObject::Create(page);
    for (const auto& line : MakeLines(*page, lines))
        title->AddLine(line);
    title->Finish();
    const Vtl::CPtr<CRunningTitleHypothesis> hypothesis =
        new CRunningTitleHypothesis(side, title->GetRect(), /*isVertical*/ false, /*isInverted*/ false);
    hypothesis->Title = title;
    return hypothesis;
}

}
