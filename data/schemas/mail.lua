return {
    mail = { "A letter to the player",
        "type",    -- kind (2 report, 3 reward, 4 letter) + 256 * (of letters: 1 personal, 2 an alliance invites him) + 65536 (its gifts are given already)
        "status",  -- 1: he has taken the gifts; of reports of many fights their result: 1 won, 2 lost, 3 drawn, 4 given up
        "time",
        "sortId",  -- newer letters of the same time have a higher one
        "name:s desc:s",
        "icon",    -- mail/<number>
        "param:s", -- of personal letters: the sender's name; of invitations: "alliance,letter's id"
        "exTag:s", -- of reports of many fights: the `exTag` of their "maildetail"
    },
    mailitem = { "A gift in a \"mail\"", "mailId type param value" },
    mailexitemparam = { "What a report tells, in pieces that are put together", "mailId val:s" },
    maildetail = { "One of the fights that a report sums up", "exTag:s time" },
    maildetailexparam = { "What it tells, in pieces that are put together", "mailDetailId val:s" },
    tempmail = { "A report of a siege that still goes on; fields as in \"mail\"", "type time sortId",
        "refreshTime",  -- its last fight
        "name:s desc:s exTag:s",
    },
    tempmailitem = { "What that siege has brought and cost so far", "mailId type param value" },

    dsmail = { "A letter to all players; fields as in \"mail\"", "type time sortId name:s desc:s icon" },
    dsmailitem = { "A gift in it", "mailId type param value" },
    dsmailstatus = { "What the player has done with a \"dsmail\"", "mailId mailPlayerId",
        "status",  -- 1 taken, 4 deleted, 5 both
    },
    playermail = { "The dot on one kind of letters, for the player",
        "type",                -- 2 reports, 3 rewards, 4 letters
        "curMailId lastMailId" -- the newest one, and the newest that he has seen
    },
}
