/*
 * Takes the incuts that the text column finder reports, adds pictures of the source document next
 * to them, and filters the list in place. CIncutJudge first gives an incut its side from the
 * amount of text to its left and right; then incuts that have no side or don't look like pictures
 * are erased. The line height of the context's page sets the margins and thresholds of these
 * steps. The judge refers to the page objects, so it must not outlive the context.
 */
#include "BusinessPages/KeyValue/PictureIncuts.h"

#include "PageModels/TextColumnRating.h"
#include "Pictures/PictureClassifier.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Pictures of a source document that stand in the rows of other incuts.
void addSourcePictures(const CDocumentModelContext& context, CTextColumnIncuts& incuts)
{
    if (incuts.empty() || !context.PageObjects->HasSourceObjects())
        return;
    for (const CWordFragment* fragment : CollectObjectsInside(
             *context.PageObjects->GetContent()->WordFragments, context.GetRect(), *context.GetRegion())) {
        // The list grows in this loop, so a picture added earlier can let in a later one that
        // shares rows with it.
        const auto sharesRows = [&](const CTextColumnIncut& incut) {
            return GetVertOverlap(incut.Rect, fragment->GetRect()) > 0;
        };
        if (!fragment->IsXPicture() || std::ranges::none_of(incuts, sharesRows))
            continue;
        // One pixel of room on each side, unless that would leave the region.
        const CSRect grown = Inflated(fragment->GetRect(), 1, 1);
        const CSRect rect = context.GetRegion()->ContainsRect(grown) ? grown : fragment->GetRect();
        incuts.Add({.Rect = rect,
            .Width = rect.Width(),
            .Kinds = ISK_PictureFragments,
            .Object = fragment,
            .IsSingleObject = true});
    }
}

class CIncutJudge {
public:
    CIncutJudge(const CDocumentModelContext& context, int lineHeight)
        : page(*context.PageObjects),
          words(*page.GetContent()->WordFragments),
          pageRect(context.GetRect()),
          lineHeight(lineHeight)
    {
    }

    // Where there is text on one side only, the incut stands on the other one.
    TIncutSide ChooseSide(const CTextColumnIncut& incut) const
    {
        const int margin = lineHeight / 2;
        const CSInterval rows(incut.Rect.top - margin, incut.Rect.bottom + margin);
        const long long left = calculateTextArea(MakeRect({pageRect.left, incut.Rect.left}, rows, false));
        const long long right = calculateTextArea(MakeRect({incut.Rect.right, pageRect.right}, rows, false));
        // About one square line height. With a line height of 30, margin is 15 and minArea 900:
        // areas of 5000 on the left and 200 on the right give Right, while 1000 and 200 differ by
        // less than 900 and keep the side the finder gave.
        const long long minArea = 4LL * margin * margin;
        if ((left > minArea) == (right > minArea))
            return incut.Side;
        return left > right + minArea ? TIncutSide::Right : right > left + minArea ? TIncutSide::Left : incut.Side;
    }

    // Whether what is in it is drawn, and no text. Drawings come in pieces, with white around, and some look like
    // words.
    bool IsPicture(const CTextColumnIncut& incut) const
    {
        constexpr CQuality minPictureQuality(512);
        if (incut.IsSingleObject)
            return true;
        const CSRect around = Inflated(incut.Rect, lineHeight, lineHeight);
        // A bounding rectangle, so white between the pieces counts as drawn. Words that reach more
        // than a line height out of the incut are left out.
        CSRect drawn;
        for (const CWordFragment* word : CollectObjectsInRect(words, incut.Rect)) {
            if ((word->TextQuality < CQuality(128) || word->IsXPicture()) && Contains(around, word->GetRect()))
                drawn |= word->GetRect() & incut.Rect;
        }
        // The classifier is asked only if the drawn part exceeds a third of the incut.
        return 3 * GetArea(drawn) > GetArea(incut.Rect) &&
               CPictureClassifier(page).EstimatePictureProbability(
                   *incut.GetRegion(), TPictureQuestion::IsPictureNotText) >= minPictureQuality;
    }

private:
    long long calculateTextArea(const CSRect& rect) const
    {
        long long area = 0;
        for (const CWordFragment* word : CollectObjectsInRect(words, rect)) {
            // Specks smaller than half a line height both ways don't count as text.
            if (std::max(word->GetRect().Width(), word->GetRect().Height()) >= lineHeight / 2)
                area += GetArea(word->GetRect() & rect);
        }
        return area;
    }

    // Has to stay declared before words, which is initialized from it.
    const Corvaine::IPageObjects& page;
    const CWordFragments& words;
    const CSRect pageRect;
    const int lineHeight;
};

}

CTextColumnIncuts FindPictureIncuts(const CDocumentModelContext& context)
{
    const int lineHeight = GetTextHeight(context.GetRxycPage()->GetRoot().GetTextHeight(), context);
    CTextColumnIncuts incuts = CTextColumnIncutsFinder(*context.GetRegion(), context, {.Kinds = ISK_WithoutLines})
                                   .FindIncutsWithLineHeight(lineHeight);
    addSourcePictures(context, incuts);

    const CIncutJudge judge(context, lineHeight);
    // Sides are chosen before anything is erased, so an incut that came without one can still get
    // it here.
    for (CTextColumnIncut& incut : incuts)
        incut.Side = judge.ChooseSide(incut);
    std::erase_if(incuts,
        [&](const CTextColumnIncut& incut) { return incut.Side == TIncutSide::None || !judge.IsPicture(incut); });
    return incuts;
}

}
