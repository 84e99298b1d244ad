// The whole analysis is a tree of these generators. Each takes the first group of models that has an enabled one, and
// leaves the others to a nested generator, which competes with them as one more child:
//
//     two pages? no -> nested --+-- shadow, legal preprinted, Vendrix page
//                               +-- nested --+-- running titles, compound page, single column ...
//                                            +-- nested ---- emergency

#include "Layout/LayoutDocumentModelGenerator.h"

#include "CompoundPage/CompoundPageDocumentModelGenerator.h"
#include "Context/Settings.h"
#include "Layout/InstancesRanking.h"

namespace Velmora {

namespace {

constexpr std::optional<TDocumentModelKind> nestedContest;

// Between children that promise the same.
constexpr struct {
    std::optional<TDocumentModelKind> Earlier, Later;
} precedences[] = {
    {DMK_LegalPreprintedModel, DMK_ShadowModel},
    {DMK_ShadowModel, nestedContest},
    {DMK_CompoundPageModel, DMK_ComplexPicturesModel},
};

// They read as a whole what the compound page splits into areas.
constexpr CDocumentModelKinds subcompoundModels{DMK_SingleColumnModel, DMK_ExhaustiveSingleColumnModel,
    DMK_MultyColumnModel, DMK_OnePictureModel, DMK_TextOnlyModel};

}

CLayoutDocumentModelGenerator::CLayoutDocumentModelGenerator(
    Vtl::CPtr<CRxycPage> page, Vtl::CSize pageSize, std::span<const CPageModel> models)
    : page(std::move(page)), pageSize(pageSize), models(models)
{
}

void CLayoutDocumentModelGenerator::Prepare()
{
    if (!page && !context.Has(AF_TextOnlyAnalysis))
        page = new CRxycPage(*context.GetRegion(), context.PageObjects);

    using enum TPageModelGroup;
    for (const TPageModelGroup group : {DoublePage, Frame, Page, Emergency}) {
        if (createGroup(group))
            break;
    }
}

CDocumentModelInstances CLayoutDocumentModelGenerator::OrderInstances(const CDocumentModelInstances& instances) const
{
    if (instances.Size() < 2)
        return instances;
    return GetShouldSortInstancesViaScoringSetting() ? OrderInstancesByRegressor(context, pageSize, instances)
                                                     : OrderInstancesByVotes(context, pageSize, instances);
}

bool CLayoutDocumentModelGenerator::HasPrecedence(
    const CDocumentModelGenerator& first, const CDocumentModelGenerator& second) const
{
    return std::ranges::none_of(precedences, [earlier = getKind(second), later = getKind(first)](const auto& rule) {
        return rule.Earlier == earlier && rule.Later == later;
    });
}

void CLayoutDocumentModelGenerator::OnInstance(CDocumentModelGenerator& child, const CDocumentModelInstance* instance)
{
    COrDocumentModelGenerator::OnInstance(child, instance);
    if (child.ShouldStopOthers())
        StopChildren(child);
    if (instance != nullptr)
        StopChildren(child, [&](const CDocumentModelGenerator& other) { return !other.AcceptsInstance(*instance); });

    if (const auto* search = dynamic_cast<const ICompoundPageSearch*>(&child))
        holdBackRivalsOfCompoundPage(child, *search);
}

// False: none of its models is enabled.
bool CLayoutDocumentModelGenerator::createGroup(TPageModelGroup group)
{
    CDocumentModelContext rest = context;
    rest.SetRxycPage(page);
    for (const CPageModel& model : models) {
        if (model.Group != group || !rest.IsEnabled(model.Kind))
            continue;
        rest.EnabledModels -= model.Kind;
        const auto child = model.Create(/*isOnlyModel*/ context.EnabledModels == model.Kind);
        child->Initialize(rest);

        const bool mustClaimPage = group == TPageModelGroup::DoublePage;
        if (mustClaimPage && !child->ShouldStopOthers())
            continue;
        AddChild(child);
        kinds.Add({child, model.Kind});
        if (mustClaimPage || model.EndsGroup)
            return true;
    }
    if (rest.EnabledModels == context.EnabledModels)
        return false;

    if (group != TPageModelGroup::Emergency) {
        const Vtl::CPtr<CDocumentModelGenerator> nested = new CLayoutDocumentModelGenerator(page, pageSize, models);
        nested->Initialize(rest);
        AddChild(nested);
    }
    return true;
}

// What it splits, they read as a whole. Complex pictures wait until it is done, and give up if it has made an instance.
void CLayoutDocumentModelGenerator::holdBackRivalsOfCompoundPage(
    const CDocumentModelGenerator& compoundPage, const ICompoundPageSearch& search)
{
    const auto isOneOf = [this](CDocumentModelKinds mask) {
        return [this, mask](const CDocumentModelGenerator& child) {
            const auto kind = getKind(child);
            return kind && mask.Has(*kind);
        };
    };
    const auto isComplexPictures = isOneOf(DMK_ComplexPicturesModel), isSubcompound = isOneOf(subcompoundModels);
    switch (search.GetPageSplit()) {
        using enum ICompoundPageSearch::TPageSplit;
    case None:
        AddWaits(compoundPage, isComplexPictures);
        AddWaits(compoundPage, isSubcompound);
        break;
    case Tentative:
        AddWaits(compoundPage, isComplexPictures);
        RemoveWaits(compoundPage, isSubcompound);
        break;
    case Sure:
        StopChildren(compoundPage, isComplexPictures);
        StopChildren(compoundPage, isSubcompound);
        break;
    }
    if (search.IsInstanceEmitted())
        StopChildren(compoundPage, isComplexPictures);
}

std::optional<TDocumentModelKind> CLayoutDocumentModelGenerator::getKind(const CDocumentModelGenerator& child) const
{
    for (const auto& [generator, kind] : kinds) {
        if (generator == &child)
            return kind;
    }
    return nestedContest;
}

}
