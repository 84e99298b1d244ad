/*
 * Judges titles again once the body has been read, when its lines, blocks and covered rectangle
 * are known. The first function lowers the quality of the set for headers and footers by distance,
 * size of letters and rules that run on into the body. The second decides whether the search may
 * end: both qualities must be high enough, and unless the set is confirmed or the analysis greedy,
 * the conflicts finder must find nothing against it. The finder keeps references to context and
 * body, so it may not outlive them.
 */
#include "RunningTitles/RunningTitlesFit.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Quality

CQuality calculateDistanceQuality(const CReadTitles& titles, const CSRect& bodyRect, const CDocumentModelInstance& body)
{
    const CSRect rect = GetBoundingRect(titles);
    int enough = std::max({rect.Height() / 2, 3 * body.GetMeanLineHeight() / 2, 3 * body.GetMeanLineGap() / 2});
    for (const auto& line : CollectTitleLines(titles))
        enough = std::max(enough, line->GetHeight());
    return CalculateAscendingQuality(GetVertGap(rect, bodyRect), -2 * enough, enough);
}

// A short title, such as a page number, may be set in much larger letters than a long one.
CQuality calculateLineHeightQuality(const CReadTitle& title, const CSRect& bodyRect, int textHeight)
{
    const CLineObjects& lines = title.Title->GetLines();
    // Short means a single line of at most a third of the width of the rest.
    const bool isShort = lines.Size() == 1 && 3 * title.GetRect().Width() <= bodyRect.Width();
    CQuality quality = CQuality::BestQuality;
    for (const auto& line : lines) {
        const int height = line->GetHeight();
        // With text 20 high, the factors for a short title begin to fall at 40 and 160 and both
        // end at 320. Those for a long one begin at 15 and 30 and end at 80 and 60, so even
        // letters as high as the text cost it a little.
        quality = quality * (isShort ? CalculateDescendingQuality(height, 2 * textHeight, 16 * textHeight) *
                                           CalculateDescendingQuality(height, 8 * textHeight, 16 * textHeight)
                                     : CalculateDescendingQuality(height, 3 * textHeight / 4, 4 * textHeight) *
                                           CalculateDescendingQuality(height, 3 * textHeight / 2, 3 * textHeight));
    }
    // Large letters alone cannot ruin a title: its factor does not fall below 768.
    return quality | CQuality(768);
}

CQuality calculateCrossingRulesQuality(const CReadTitles& titles, const CSRect& bodyRect, const CPageContent& content)
{
    CQuality quality = CQuality::BestQuality;
    for (const auto rule : CollectSeparatorVariantsInRect(content, GetBoundingRect(titles), true, SK_Ruled)) {
        // Each vertical rule that reaches from the titles into the body costs once more, so
        // several count for more than one.
        if (Intersects(rule.GetRect(), bodyRect))
            quality = quality * CQuality(768);
    }
    return quality;
}

// Sureness

class CConflictsFinder {
public:
    CConflictsFinder(const CDocumentModelContext& context, const CDocumentModelInstance& body)
        : context(context),
          content(*context.PageObjects->GetContent()),
          body(body),
          bodyRect(GetRegionRect(*body.GetCoveredRegion()))
    {
    }

    bool HasConflict(const CReadTitle& title) const
    {
        // Several lines speak against a horizontal title only; a title along a side may well have
        // them.
        return (!title.Guess->IsVertical && title.Title->GetLines().Size() > 1) ||
               (title.Guess->IsInverted && sharesZone(title));
    }
    // Of headers or footers.
    bool HasConflict(const CReadTitles& titles) const
    {
        // Headers or footers are judged as one group, since together they may make up a line of
        // the body. An empty group has no conflict.
        return !titles.empty() && (std::ranges::any_of(titles, [this](const auto& title) {
            return HasConflict(*title);
        }) || isNearBody(titles) || isCrossedByRule(GetBoundingRect(titles)));
    }

private:
    bool sharesZone(const CReadTitle& title) const;
    bool isCrossedByRule(const CSRect& titlesRect) const;
    bool isNearBody(const CReadTitles& titles) const;
    bool fillsRow(const CReadTitles& titles, int lineHeight) const;

    const CDocumentModelContext& context;
    const CPageContent& content;
    const CDocumentModelInstance& body;
    const CSRect bodyRect;
};

// The dark ground of the title goes on in the body.
bool CConflictsFinder::sharesZone(const CReadTitle& title) const
{
    const auto zones = CollectObjectsInRect(*content.InvertedZones, title.GetRect());
    return std::ranges::any_of(zones,
        [&](const CInvertedZone* zone) { return Intersects(*zone, title.GetRect()) && Intersects(*zone, bodyRect); });
}

bool CConflictsFinder::isCrossedByRule(const CSRect& titlesRect) const
{
    // Only a rule within the columns that titles and body share counts; one that runs down the
    // margin beside either of them does not.
    const CSInterval columns = GetIntersection(GetColumns(titlesRect), GetColumns(bodyRect));
    const auto rules = CollectObjectsInRect(*content.BlackSeparators[true], titlesRect);
    return std::ranges::any_of(rules, [&](const CBlackSeparator* rule) {
        return Intersects(GetRows(rule->GetRect()), GetRows(bodyRect)) &&
               Contains(columns, GetColumns(rule->GetRect()));
    });
}

// Then they may be the first or last line of the body after all.
bool CConflictsFinder::isNearBody(const CReadTitles& titles) const
{
    const int lineHeight = GetMeanLineHeight(CollectTitleLines(titles));
    // Comes before any measuring of distance: titles that fill a row like a line of text are in
    // doubt however far away they stand.
    if (fillsRow(titles, lineHeight))
        return true;

    const CSRect rect = GetBoundingRect(titles);
    const int nearText = GetNearTextDistance(rect, bodyRect, lineHeight, context.IsCjkText());
    // Zero ends the search for tables and pictures too, not just for text.
    if (nearText == 0)
        return false;

    const auto getNearDistance = [&](const CFoundBlock& block) {
        switch (block.GetType()) {
        case FBT_Text:
            return static_cast<const CFoundTextBlock&>(block).Orientation->Direction == 1 ? 0 : nearText;
        case FBT_Table:
            return 3 * lineHeight / 2;
        case FBT_Picture:
        case FBT_Chart:
            return lineHeight / 2;
        default:
            return 0;
        }
    };
    return std::ranges::any_of(body.GetFoundLayout()->GetBlocks(), [&](const auto& block) {
        const CSRect& place = block->GetRect();
        // The titles must also fit the block sideways: they share columns with it and stick out by
        // less than five line heights on either side.
        return Intersects(GetColumns(place), GetColumns(rect)) && place.left - rect.left < 5 * lineHeight &&
               rect.right - place.right < 5 * lineHeight && GetVertGap(place, rect) < getNearDistance(*block);
    });
}

// As the last line of a paragraph does: from the left nearly to the right.
bool CConflictsFinder::fillsRow(const CReadTitles& titles, int lineHeight) const
{
    int width = 0;
    for (const auto& title : titles)
        width += title->GetRect().Width();
    const CSRect rect = GetBoundingRect(titles);
    return width > bodyRect.Width() / 2 && width > 7 * bodyRect.Width() / 8 - 4 * lineHeight &&
           rect.left < bodyRect.left + 2 * lineHeight && rect.right < bodyRect.right - 2 * lineHeight;
}

}

CQuality CalculateTitlesQualityWithBody(const CRunningTitlesSet& set, const CDocumentModelInstance& body)
{
    const CSRect bodyRect = GetRegionRect(*body.GetCoveredRegion());
    const int textHeight = body.GetMeanLineHeight();
    CQuality quality = set.TitlesQuality;
    for (const TSide side : {S_Top, S_Bottom}) {
        const CReadTitles& titles = set.Titles[side];
        if (titles.empty())
            continue;
        // Headers are measured against body and footers together, and footers against body and
        // headers.
        const CSRect rest = bodyRect | GetBoundingRect(set.Titles[GetOppositeSide(side)]);
        CQuality heightsQuality = CQuality::BestQuality;
        // A height of -1 means that the body has no lines to compare with; the letters then cost
        // nothing.
        if (textHeight != -1) {
            for (const auto& title : titles)
                heightsQuality = heightsQuality * calculateLineHeightQuality(*title, rest, textHeight);
        }
        quality = quality * (calculateDistanceQuality(titles, rest, body) * heightsQuality *
                                calculateCrossingRulesQuality(titles, rest, *body.GetEnvironment()->GetContent()));
    }
    return quality;
}

bool IsRunningTitlesReadingSure(const CDocumentModelContext& context, const CRunningTitlesSet& set,
    const CDocumentModelInstance& body, CQuality quality)
{
    // These bounds hold for confirmed sets and greedy analysis as well, as they are tested first.
    if (set.TitlesQuality < 614 || quality < 513)
        return false;
    if (set.IsConfirmed() || context.Has(AF_GreedyModelAnalysis))
        return true;

    const CConflictsFinder conflicts(context, body);
    // At the sides a confirmed title is spared this test, whereas headers and footers are tested
    // whether confirmed or not.
    const auto isDoubtful = [&](const auto& title) { return !title->IsConfirmed && conflicts.HasConflict(*title); };
    return !conflicts.HasConflict(set.Titles[S_Top]) && !conflicts.HasConflict(set.Titles[S_Bottom]) &&
           std::ranges::none_of(set.Titles[S_Left], isDoubtful) &&
           std::ranges::none_of(set.Titles[S_Right], isDoubtful);
}

}
