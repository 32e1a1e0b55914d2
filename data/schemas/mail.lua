return {
    mail = { "A letter to the player",
        "type",    -- kind (2 report, 3 reward, 4 letter) + 256 * (letters: 1 personal, 2 invitation to an alliance) + 65536 (the player already has the listed gifts)
        "status",  -- 1: the gifts have been taken. In reports of several fights the result: 1 won, 2 lost, 3 drawn, 4 given up
        "time",
        "sortId",  -- sorts letters of the same time; newer ones have a higher value
        "name:s desc:s",
        "icon",    -- mail/<number>
        "param:s", -- personal letters: the sender's name; invitations: "alliance,letter's id"
        "exTag:s", -- reports of several fights: the `exTag` of their "maildetail" records
    },
    mailitem = { "A gift in a \"mail\"", "mailId type param value" },
    mailexitemparam = { "A part of a report's text; the parts are joined", "mailId val:s" },
    maildetail = { "One of the fights that a report sums up", "exTag:s time" },
    maildetailexparam = { "A part of the fight's text; the parts are joined", "mailDetailId val:s" },
    tempmail = { "A report of a siege that still goes on; fields as in \"mail\"", "type time sortId",
        "refreshTime",  -- time of the latest fight
        "name:s desc:s exTag:s",
    },
    tempmailitem = { like = "mailitem", "A reward or loss from the siege so far" },

    dsmail = { "A letter to all players; fields as in \"mail\"", "type time sortId name:s desc:s icon" },
    dsmailitem = { like = "mailitem", "A gift in a \"dsmail\"" },
    dsmailstatus = { "What the player has done with a \"dsmail\"", "mailId mailPlayerId",
        "status",  -- 1 gifts taken, 4 deleted, 5 both
    },
    playermail = { "The red dot for one kind of letters",
        "type",                -- 2 reports, 3 rewards, 4 letters
        "curMailId lastMailId" -- the newest letter, and the newest that the player has seen
    },
}
