/*
 * Builds lines from the vertical words in a margin: the words are collected, doubtful ones
 * dropped, and the rest handed to the line builder with the separators there as obstacles. The
 * page's language group sets both the quality limit and the shift allowed within a line.
 */
#include "Shadows/Comparators/MarginLines.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

Vtl::CPtr<const CLineFragments> BuildMarginLineFragments(const Corvaine::IPageObjects& page, const CSRect& margin)
{
    const CPageContent& content = *page.GetContent();
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const CQuality minTextQuality(Glossaro::IsSpecialLanguageGroup(languageGroup) ? 304 : 392);
    CWords words = CollectObjectsInRect(*content.VertWordFragments, margin);
    // Dropping words before the lines are built keeps a doubtful one from linking two good ones
    // into a single line.
    std::erase_if(words, [&](const CWordFragment* word) { return word->TextQuality < minTextQuality; });

    CObstacles obstacles;
    for (const bool isVertical : {true, false}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, margin, isVertical, SK_Black | SK_Gradient | SK_White))
            obstacles.Add(&separator.GetSeparator());
    }
    const Vtl::rational maxShift =
        Glossaro::IsRichDiacriticsLanguageGroup(languageGroup) ? Vtl::rational(1) : Vtl::rational(2, 5);
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, {.MaxGap = 2, .MaxShift = maxShift});
}

}
