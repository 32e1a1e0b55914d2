return {
    warcitybattle = "cityId durable maxDurable attackCountry attackAmt defenceAmt atkQueue1 atkQueue2 atkQueue3 atkQueue4 atkQueue5 atkQueue6 "
        .. "defQueue1 defQueue2 defQueue3 defQueue4 defQueue5 defQueue6",
    warcitygatebattle = "cityId atkDataId attackAmt posamount",
    warbattleteam = { "cityId armyPlayerId teamId battlePos showPos isDefence name:s level countryId heroTmplId heroLevel heroStar "
        .. "shadowDsArmyId dropkeyId warChariot warChariotUsed crossBow tiredTime",
        children = { warbattleteamsoldier = "teamId pos tmplId star level amount deadAmt" } },
    warcityIsAuto = "battleId joinPlayerId isAuto",
    assasinpos = "defDataId",
    warcity = "isRecover",
    warcitybattlejoiner = "cityId joinPlayerId winTimes",
    warcitybattlerank = "cityId",
    battledevote = { "battleId warPlayerId devote", children = { wartempdrop = "battledevoteId droptype dropparam dropamount" } },
    battledevoterank = "battleId countryId warPlayerId rank devote name:s",
    holycity = "rwdParam rwdAmount",
    lostdevote = "warPlayerId devote",
    warjoiner = "name:s",
}
