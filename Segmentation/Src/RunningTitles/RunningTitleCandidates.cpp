/*
 * Finds the running titles at the four sides of a page region. CreateRunningTitlesArea comes
 * first: it joins words into lines, drops lines that are hardly text and adds the boxes of
 * separators. FindRunningTitles takes that area, gathers guesses from the finders of headers,
 * footers and side titles, and has the remaining ones read by the quality calculator. A guess that
 * reads well becomes a title object with a quality and a confirmation flag; weak titles and
 * overcrowded sides are dropped at the end.
 */
#include "RunningTitles/RunningTitleCandidates.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesesFinder.h"
#include "RunningTitles/Hypotheses/VerticalRunningTitleHypothesesFinder.h"
#include "RunningTitles/RunningTitleConfirmation.h"
#include "RunningTitles/RunningTitlesQualityCalculator.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Visible and white separators are both obstacles, so that a line doesn't run on from one column
// into the next.
Vtl::CPtr<CLineFragments> buildLines(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CObstacles obstacles;
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, context.GetRect(), isVertical, SK_Visible | SK_White))
            obstacles.Add(&separator.GetSeparator());
    }
    // A drawing would join the line beside it, and make it look like none.
    CWords words = CollectObjectsInside(*content.WordFragments, context.GetRect(), *context.GetRegion());
    // A fragment goes only if it is worst both as text and as punctuation. A dash or a dot that is
    // poor text may still belong to a line.
    std::erase_if(words, [](const CWordFragment* word) {
        return word->TextQuality == CQuality::WorstQuality && word->PunctuationQuality == CQuality::WorstQuality;
    });
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, {.MaxGap = 2});
}

// Whatever is small must clearly be text.
bool isLikelyText(const CLineFragment& line, bool isHieroglyphic, int resolution)
{
    const CQuality quality = line.GetTextQuality();
    const int length = std::max(line.GetRect().Width(), line.GetRect().Height());
    return quality >= (isHieroglyphic ? 341 : 409) && (length >= PointsToPixels(4, resolution) || quality >= 896);
}

// What lies beyond a header or footer.
CSRect getBody(const CRunningTitleHypothesis& title, CSRect body)
{
    // The confirmation of a vertical title doesn't look at the body, so nothing has to be cut off.
    if (title.IsVertical)
        return body;
    // Max and min keep the body within its old bounds even if the title ends outside them. Rows
    // 100 to 2000 with a header that ends at 180 become 180 to 2000.
    if (IsStartSide(title.Side))
        body.top = std::max(body.top, title.GetRect().bottom);
    else
        body.bottom = std::min(body.bottom, title.GetRect().top);
    return body;
}

// Whether a large picture lies between a line and the end of the page. Then the line is its caption, and as a header it
// would take the picture off the page. What is lower may be the emblem above a header.
bool hasPictureBeyond(const CRunningTitleHypothesis& title, const CRunningTitlesArea& area)
{
    // Both sides of a picture must reach a tenth of the area's height: in an area 3000 pixels
    // high, 2000 by 200 is too narrow.
    const int minSize = area.Rect.Height() / 10, lineHeight = title.GetMeanLineHeight();
    const CSRect& page = area.Rect;
    const CSRect beyond = title.Side == S_Top ? CSRect(page.left, page.top, page.right, title.GetRect().top)
                                              : CSRect(page.left, title.GetRect().bottom, page.right, page.bottom);
    const CSRect sheet = Inflated(area.Rect, -lineHeight, -lineHeight); // without the dark edges of a scan
    const auto isPicture = [&](const CRasterComponent* drawing) {
        const CSRect& place = drawing->GetRect();
        // Half a line of tolerance lets the picture reach a little into the rows of the title. If
        // a header starts at 400 and its lines are 40 high, the picture may end at 420.
        return std::min(place.Width(), place.Height()) >= minSize && Contains(sheet, place) &&
               Contains(GetRows(Inflated(beyond, 0, lineHeight / 2)), GetRows(place));
    };
    return std::ranges::any_of(CollectObjectsInRect(*area.GetContent().DrawnComponents, beyond), isPicture);
}

// Null: there is no good title.
Vtl::CPtr<CReadTitle> readTitle(const CDocumentModelContext& context, const CRunningTitlesQualityCalculator& calculator,
    const Vtl::CPtr<const CRunningTitleHypothesis>& guess)
{
    const CRunningTitleReading reading = calculator.Read(*guess);
    // The lines that were read may reach outside the guess, so the title covers both. Clipping to
    // the context can leave nothing, and then there is no title.
    CSRect rect = (guess->GetRect() | GetBoundingRect(reading.Lines)) & context.GetRect();
    if (reading.Quality < 512 || rect.IsEmpty())
        return nullptr;

    // Dots and accents that are part of no word.
    const CPageContent& content = *context.PageObjects->GetContent();
    const int margin = PointsToPixels(1, content.GetResolution()) + 1;
    // Fixed before the loop, so that one component taken in can't widen the search for the next.
    // The title grows by the margin at most, which is 2 pixels at 72 pixels per inch.
    const CSRect surroundings = Inflated(rect, margin, margin) & context.GetRect();
    for (const CRasterComponent* component : CollectObjectsInRect(*content.NonTextComponents, rect)) {
        if (Contains(surroundings, component->GetRect()))
            rect |= component->GetRect();
    }

    const auto title = CRunningTitleDocumentModelObject::Create(context.PageObjects);
    title->SetRect(rect);
    title->SetVertical(guess->IsVertical);
    title->SetInverted(guess->IsInverted);
    title->SetQuality(reading.Quality);
    title->SetLinesQuality(reading.LinesQuality);
    for (const auto& line : reading.Lines)
        title->AddLine(line);
    title->Finish();

    // IsRunningTitleConfirmed reads the guess, the title and the quality, so these must be set
    // before the call. The flag rests on the quality as read; the later penalty for inner rows
    // doesn't touch it.
    const Vtl::CPtr<CReadTitle> read = new CReadTitle;
    read->Guess = guess;
    read->Title = title;
    read->Quality = reading.Quality;
    // The title may reach into the body; the guess didn't.
    read->IsConfirmed = IsRunningTitleConfirmed(context, *read, getBody(*guess, context.GetRect()));
    return read;
}

// Headers, or footers, stand in one row: those further in lose quality.
void penalizeInnerRows(const CReadTitles& titles, TSide side)
{
    // An empty range has no minimum or maximum to compare with.
    if (titles.empty())
        return;
    Vtl::CArray<int> centers;
    int height = 0;
    for (const auto& title : titles) {
        centers.Add(GetCenterY(title->GetRect()));
        height = std::max(height, title->GetRect().Height());
    }
    const int outermost = side == S_Top ? std::ranges::min(centers) : std::ranges::max(centers);
    for (int i = 0; i < titles.Size(); ++i) {
        // The distance runs between centres and is scaled by the tallest title. With a height of
        // 40 the ramp lies between 20 and 120 pixels, so titles of unequal height in one row lose
        // nothing, while one three heights further in loses the most.
        titles[i]->Quality =
            titles[i]->Quality * CalculateDescendingQuality(std::abs(centers[i] - outermost), height / 2, 3 * height);
    }
}

}

CRunningTitlesArea CreateRunningTitlesArea(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const bool isHieroglyphic = context.IsCjkText();
    const auto allLines = buildLines(context);
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& line : *allLines) {
        if (!isLikelyText(*line, isHieroglyphic, content.GetResolution()))
            continue;
        // The last two arguments receive the result, so the line's own kernel is replaced before
        // the finders see the line.
        if (context.IsSourceText())
            line->CalculateKernelByLetters(isHieroglyphic, true, line->KernelStart, line->KernelEnd);
        lines->Add(line);
    }

    // Only visible separators inside the region make boxes. The white ones served as obstacles for
    // the lines and aren't needed here.
    CSeparatorsBoxesBuilder builder(*context.GetRegion(), content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Visible, TAreaFit::Inside);
    return {context, lines, builder.BuildBoxes()};
}

CRunningTitlesBySide FindRunningTitles(const CDocumentModelContext& context, const CRunningTitlesArea& area)
{
    constexpr int maxCount = 5;

    std::array<CRunningTitleHypotheses, 4> guesses; // by TSide
    CHeadersAndFooters ends = FindHeadersAndFooters(area);
    guesses[S_Top] = std::move(ends.Headers);
    guesses[S_Bottom] = std::move(ends.Footers);
    // This must happen before the reading. A caption would otherwise cost a reading, and could
    // also count as the outermost row and lower the quality of the real titles.
    for (const TSide side : {S_Top, S_Bottom})
        std::erase_if(guesses[side], [&](const auto& guess) { return hasPictureBeyond(*guess, area); });
    // Without a recognizer nobody could tell a title along a side from a dirty edge.
    if (context.Recognizer && context.Recognizer->IsAvailable() && !context.Has(AF_RotatedImage)) {
        CSideTitles sides = CVerticalRunningTitleHypothesesFinder(context).FindHypotheses(*area.Lines);
        guesses[S_Left] = std::move(sides.Left);
        guesses[S_Right] = std::move(sides.Right);
    }

    const CRunningTitlesQualityCalculator calculator(context, area.SeparatorsBoxes);
    // On CJK and Arabic pages titles may stand at different heights without losing quality.
    const bool areInRows =
        !context.IsCjkText() && context.PageObjects->GetLanguageInfo()->GetLanguageGroup() != Glossaro::LG_Arabic;
    CRunningTitlesBySide titles;
    for (const TSide side : AllSides) {
        // The guesses are sorted, not the titles, whose rectangles may grow when they are read.
        // The steps below keep this order.
        Vtl::QuickSort(guesses[side], [side](const auto& a, const auto& b) {
            return GetSideCoordinate(a->GetRect(), side) < GetSideCoordinate(b->GetRect(), side);
        });
        CReadTitles& group = titles[side];
        for (const auto& guess : guesses[side]) {
            if (const auto title = readTitle(context, calculator, guess))
                group.Add(title);
        }
        if (!IsVerticalSide(side) && areInRows)
            penalizeInnerRows(group, side);
        // readTitle has already turned away whatever is below 512, so this removes the titles that
        // the row penalty has pushed under the limit.
        std::erase_if(group, [](const auto& title) { return title->Quality < 512; });
        // Counted after the weak titles have gone: five stay, but six clear the whole side.
        if (group.Size() > maxCount)
            group.clear();
    }
    return titles;
}

}
